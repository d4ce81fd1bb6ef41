import { useTranslations } from "use-intl";
import type { Texts } from "@/messages";

type ErrorCode = keyof Texts["errors"];
type ErrorTexts = ReturnType<typeof useTranslations<"errors">>;

export type Wording = {
  /** A screen's own text for a code, asked before the common one. An empty text shows nothing. */
  own?: (code: string) => string | undefined;
  /** Codes that show the server's own words, beside the refusals of the space's ERP, which always do. */
  serverWording?: (code: string) => boolean;
  /** A code without a text shows the message that came with it: for failures kept on the phone. */
  storedMessage?: boolean;
  /** In place of the common text for a failure that nothing else words. */
  fallback?: string;
};

type Detail = { message?: unknown; reessayerDans?: unknown };
type Failure = { code: string; message?: unknown; details?: Detail[] | { reason?: unknown } | null };

/** Refused by the space's ERP, whose own words say more than a text of ours. */
const REFUSED_BY_ERP = ["odoo_user_error", "offline_review_failed"];

const failureOf = (thrown: unknown): Failure => {
  if (typeof thrown === "string") return { code: thrown };
  const code = (thrown as Partial<Failure> | null | undefined)?.code;
  return typeof code === "string" ? (thrown as Failure) : { code: "generic" };
};

const firstDetail = ({ details }: Failure): Detail | undefined => (Array.isArray(details) ? details[0] : undefined);

/** The code that says more than the failure's own: that of the first field refused, or that of the reason given. */
const preciseCode = (failure: Failure): unknown => {
  const { code, details } = failure;
  const reason = details && !Array.isArray(details) ? details.reason : undefined;
  return reason ? `${code}_${reason}` : firstDetail(failure)?.message;
};

/** Minutes to wait before the next try, at most an hour; 0 when the server didn't say. */
const waitOf = (failure: Failure): number => {
  const seconds = Number(firstDetail(failure)?.reessayerDans);
  return seconds > 0 ? Math.min(60, Math.ceil(seconds / 60)) : 0;
};

/** The sentence that a person reads for a failure, or for a bare code; never the code itself. */
export function errorText(t: ErrorTexts, thrown: unknown, wording: Wording = {}): string {
  const { own, serverWording, storedMessage, fallback } = wording;
  const failure = failureOf(thrown);
  const { code, message } = failure;
  const textOf = (key: unknown): string | undefined => {
    if (typeof key !== "string") return undefined;
    return own?.(key) ?? (t.has(key as ErrorCode) ? t(key as ErrorCode, { minutes: waitOf(failure) }) : undefined);
  };

  const precise = textOf(preciseCode(failure));
  if (precise !== undefined) return precise;

  const said = typeof message === "string" && message !== code ? message : "";
  if (said && (REFUSED_BY_ERP.includes(code) || serverWording?.(code))) return said;
  return textOf(code) ?? ((storedMessage && said) || (fallback ?? t("generic")));
}

/** `errorText` in the language of the screen: `const errorText = useErrorText();` then `errorText(failure)`. */
export function useErrorText() {
  const t = useTranslations("errors");
  return (failure: unknown, wording?: Wording) => errorText(t, failure, wording);
}
