import { useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";
import { ERROR_CODES } from "@/contract/errors";
import { api, apiUrl, currentToken } from "@/core/api";
import { ApiError, reasonOf } from "@/core/apiError";
import { download } from "@/core/device/downloads";
import { fileNameOf } from "@/core/device/fileName";
import { sharing } from "@/core/device/sharing";
import { useErrorText } from "@/core/errorText";
import { isOnline } from "@/offline/connectivity";
import { toast } from "@/ui/toast";

type ShareOptions = { mimeType?: string; dialogTitle?: string }; // a PDF; no title

const CODES: Record<number, string> = {
  401: ERROR_CODES.unauthenticated,
  403: ERROR_CODES.accessDenied,
  404: ERROR_CODES.notFound,
  413: ERROR_CODES.fileTooLarge,
};
const REFUSAL = /(?:status:?|HTTP)\s*(\d{3})(?!\w)/i; // in the text of a failed download
const TOKEN_EVERY = 25_000; // milliseconds; a token that is handed out is good for 30 s

/** "FAC/2024/001" as a file: "FAC-2024-001.pdf". */
export const pdfName = (title: string | undefined, fallback: string): string =>
  `${(title || fallback).replace(/[\\/:*?"<>|\s]+/g, "-")}.pdf`;

const reportPath = (space: string, report: string, id: number) => `/erp/${space}/reports/${report}/${id}`;

/** A failed download tells little: the platform is asked once more, for its reason. */
async function refusalOf(path: string, headers: Record<string, string>, text: string): Promise<ApiError> {
  const status = Number(REFUSAL.exec(text)?.[1] ?? 0);
  if (status < 400) return new ApiError(0, "network", text);
  // Without the session: this answer neither renews its token nor ends it.
  const reason = await api(path, { auth: false, headers }).catch((failure: unknown) => failure);
  const isRefusal = reason instanceof ApiError && reason.status > 0;
  const { status: last, code, message, details } = isRefusal ? reason : new ApiError(status, "error", "");
  return new ApiError(last, code === "error" ? (CODES[last] ?? code) : code, message, details);
}

/** Fetches a file of the platform into the phone's cache, and gives its address there. */
export async function downloadFile(path: string, fileName: string): Promise<string> {
  const token = await currentToken();
  const headers: Record<string, string> = token ? { Authorization: `Bearer ${token}` } : {};
  try {
    return await download(apiUrl(path), fileNameOf(fileName), headers);
  } catch (failure) {
    throw await refusalOf(path, headers, reasonOf(failure));
  }
}

/** Fetches a file and hands it to the phone's share sheet, from which it is opened, printed or sent. */
export async function shareFile(path: string, fileName: string, options: ShareOptions = {}): Promise<void> {
  const { mimeType: type = "application/pdf", dialogTitle: title } = options;
  const uri = await downloadFile(path, fileName);
  if (!(await sharing.isAvailable()))
    throw new ApiError(0, "sharing_unavailable", "Partage indisponible sur cet appareil");
  toast.clear(path);
  await sharing.open(uri, { type, title }).catch((failure) => {
    throw new ApiError(0, "error", reasonOf(failure));
  });
}

/** Shares a record's report. A failure shows the caller's text. */
export async function sharePdf(
  space: string,
  report: string,
  id: number,
  title: string | undefined,
  failureText: string | ((failure: unknown) => string),
): Promise<void> {
  const name = pdfName(title, `${report.split(".").at(-1)}-${id}`);
  await shareFile(reportPath(space, report, id), name, { dialogTitle: title || undefined }).catch((failure) => {
    const message = typeof failureText === "string" ? failureText : failureText(failure);
    toast.show({ message, tone: "danger", about: reportPath(space, report, id) });
  });
}

/** Opens one file at a time, and tells why when it can't. */
export function useFileOpener() {
  const errorText = useErrorText();
  const [busy, setBusy] = useState(false);
  const open = async (path: string, name: string, mimeType?: string, failureText?: string): Promise<void> => {
    setBusy(true);
    await shareFile(path, name, { mimeType, dialogTitle: name }).catch((failure) =>
      toast.show({ message: failureText ?? errorText(failure), tone: "danger", about: path }),
    );
    setBusy(false);
  };
  return { open, busy };
}

/** For a button that shares a record's report. `failureText`: by default the failure's own. */
export function useSharePdf(space: string) {
  const errorText = useErrorText();
  const [busy, setBusy] = useState(false);
  const share = async (report: string, id: number, title: string, failureText?: string): Promise<void> => {
    setBusy(true);
    await sharePdf(space, report, id, title, failureText ?? errorText);
    setBusy(false);
  };
  return { share, busy };
}

/** For pictures that need the session: null until it is known. It stays good while the screen is in front. */
export function useApiToken(): string | null {
  const [token, setToken] = useState<string | null>(null);
  useFocusEffect(
    // A new function would run at every drawing.
    useCallback(() => {
      let isShown = true;
      const read = async () => {
        const current = await currentToken().catch(() => null);
        if (isShown && current) setToken(current);
      };
      void read();
      const timer = setInterval(() => isOnline() && void read(), TOKEN_EVERY);
      return () => {
        isShown = false;
        clearInterval(timer);
      };
    }, []),
  );
  return token;
}

/** A picture of the platform, for an image view. Kept under its path alone, or each new token would fetch it again. */
export const apiImage = (path: string, token: string | null) =>
  token ? { uri: apiUrl(path), headers: { Authorization: `Bearer ${token}` }, cacheKey: path } : null;
