import { IDEMPOTENCY_HEADER } from "@/contract/answers";
import type { ApiOptions, WriteFile } from "@/core/api";
import { ApiError, reasonOf } from "@/core/apiError";
import type { SignedIn } from "./keeper";
import type { MoneyKind, WriteRequest } from "./records";

type Ports = {
  api(path: string, options: ApiOptions): Promise<unknown>;
  session(): SignedIn;
  clockNow(): Promise<number>; // the platform's time
  exists(uri: string): Promise<boolean>;
  formDataOf(files: WriteFile[], fields: Record<string, unknown>): Promise<unknown>;
};
export type SendRequest = ReturnType<typeof createSend>;

const FILES_TIMEOUT = 120_000;

export function createSend({ api, session, clockNow, exists, formDataOf }: Ports) {
  async function formOf({ files = [], body }: WriteRequest): Promise<unknown> {
    for (const { uri, name } of files) if (!(await exists(uri))) throw new ApiError(0, "file_missing", name);
    return formDataOf(files, (body ?? {}) as Record<string, unknown>).catch((failure) => {
      throw new ApiError(0, "network", reasonOf(failure));
    });
  }

  /** An offline sale says when it leaves, by the platform's time. */
  async function bodyOf({ kind, body }: WriteRequest & { kind?: MoneyKind }): Promise<unknown> {
    if (kind !== "caisse_sale" || !body || typeof body !== "object") return body;
    return { ...body, sentAt: new Date(await clockNow()).toISOString() };
  }

  /** One send, under the session `owner` or not at all. */
  return async function sendRequest(
    write: WriteRequest & { kind?: MoneyKind },
    key: string,
    headers: Record<string, string> = {},
    owner = session(),
  ): Promise<unknown> {
    const { method, path, files, isMoney = !!write.kind } = write;
    const isForm = !!files?.length;
    const body = isForm ? await formOf(write) : await bodyOf(write);
    const timeoutMs = write.timeoutMs ?? (isForm ? FILES_TIMEOUT : undefined);
    if (session() !== owner) throw new ApiError(401, "session_expired");
    const answer = await api(path, { method, body, headers: { ...headers, [IDEMPOTENCY_HEADER]: key }, timeoutMs });
    // An empty 200 may come from anybody on the way. Sent again under its key, no money is booked twice.
    if (answer === null && isMoney) throw new ApiError(0, "network", "réponse vide");
    return answer;
  };
}
