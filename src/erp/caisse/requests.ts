import { hashKey, type QueryClient } from "@tanstack/react-query";
import { caisseKeys, homeKey, isTillCatalog } from "@/contract/cacheKeys";
import type {
  CaisseCatalog,
  CaisseCloseInput,
  CaisseConfig,
  CaisseLookupResult,
  CaisseOpenInput,
  CaisseOrder,
  CaisseOrderInput,
  CaissePreview,
  CaissePreviewInput,
  CaisseProduct,
  CaisseSession,
} from "@/contract/caisse";
import { api, READ_TIMEOUT_MS } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { isOnline } from "@/offline/connectivity";
import type { IntentKeyHolder } from "@/offline/outbox/intentKeys";
import { onlineWrite } from "@/offline/outbox/phoneOutbox";
import type { WriteResult } from "@/offline/outbox/writes";
import { putAnswer, queryString } from "@/offline/reads";
import { putInList, tillPath } from "./data";

type Keys = IntentKeyHolder;
/** How a sale is named among the pending sends, the cart that it belongs to, and whether it must not be sent again. */
export type SaleJournal = { label: string; scope: string; once: boolean };

const CLOSING_TIMEOUT_MS = 120_000; // the space books the whole session
const QUICK_TIMEOUT_MS = 10_000; // a customer waits at the button

/** At once: a cashier with a customer waiting must not look at a wheel until a time-out. */
function needNetwork(): void {
  if (!isOnline()) throw new ApiError(0, "offline", "Réseau nécessaire");
}

export const searchProducts = async (space: string, config: number, q: string): Promise<CaisseProduct[]> =>
  (await api<{ items: CaisseProduct[] }>(tillPath(space, `configs/${config}/products${queryString({ q })}`))).items;

export async function lookupCode(space: string, config: number, code: string): Promise<CaisseLookupResult> {
  needNetwork();
  return api(tillPath(space, `configs/${config}/lookup${queryString({ code })}`));
}

export const readSession = (space: string, session: number): Promise<CaisseSession> =>
  api(tillPath(space, `sessions/${session}`));

/** As it is now, for a table's order that is just being kept or charged. */
export const readOrder = (space: string, order: number): Promise<CaisseOrder> =>
  api(tillPath(space, `orders/${order}`), { timeoutMs: QUICK_TIMEOUT_MS });

export async function previewOrder(space: string, body: CaissePreviewInput): Promise<CaissePreview> {
  needNetwork();
  return api(tillPath(space, "orders/preview"), { method: "POST", body, timeoutMs: READ_TIMEOUT_MS });
}

const post = <Answer>(space: string, path: string, body: unknown, keys: Keys, timeoutMs?: number) =>
  onlineWrite({ method: "POST", path: tillPath(space, path), body, timeoutMs }, keys) as Promise<WriteResult<Answer>>;

export const openSession = (space: string, config: number, body: CaisseOpenInput, keys: Keys) =>
  post<CaisseSession>(space, `configs/${config}/session`, body, keys);

export const closeSession = (space: string, session: number, body: CaisseCloseInput, keys: Keys) =>
  post<CaisseSession>(space, `sessions/${session}/close`, body, keys, CLOSING_TIMEOUT_MS);

/** With a journal, the outbox finishes the sale when its answer is lost. */
export const submitOrder = (space: string, body: CaisseOrderInput, keys: Keys, journal?: SaleJournal) =>
  onlineWrite(
    { method: "POST", path: tillPath(space, "orders"), body, isMoney: true },
    keys,
    journal && { journal: { ...journal, invalidate: [[...caisseKeys.all(space)], [...homeKey(space)]] } },
  ) as Promise<WriteResult<CaisseOrder>>;

export const cancelDraft = (space: string, order: number, keys: Keys) =>
  onlineWrite({ method: "DELETE", path: tillPath(space, `orders/${order}`) }, keys);

export const sellProduct = (space: string, config: number, product: number, keys: Keys, categoryId?: number) =>
  post<CaisseProduct>(space, `configs/${config}/products/${product}/sell`, categoryId ? { categoryId } : {}, keys);

/** The ticket as a PDF document. */
export const ticketPath = (space: string, order: number): string => tillPath(space, `orders/${order}/ticket`);

/** The home's figures are stale, and all of the till but its catalogues and the order that the space has just given. */
export function refreshCaisse(client: QueryClient, space: string, given?: CaisseOrder): Promise<void> {
  const fresh = given && hashKey(caisseKeys.order(space, given.id));
  void client.invalidateQueries({ queryKey: homeKey(space) });
  return client.invalidateQueries({
    queryKey: caisseKeys.all(space),
    predicate: ({ queryKey, queryHash }) => !isTillCatalog(queryKey) && queryHash !== fresh,
  });
}

/** A session was opened or closed: its register shows it at once, however slow the network, and what was counted. */
export function putSession(space: string, register: CaisseConfig, session: CaisseSession): void {
  const { id, name, state, userName, startAt, countedCash } = session;
  const lastClosing = countedCash ? { cash: countedCash } : register.lastClosing;
  putAnswer(caisseKeys.session(space, id), session);
  const now: CaisseConfig = { ...register, lastClosing, session: { id, name, state, userName, startAt } };
  putAnswer(caisseKeys.config(space, register.id), now);
  putInList(space, now);
}

/** A product that was made, changed or put on sale can be sold at once. */
export function showInCatalog(client: QueryClient, space: string, config: number, product: CaisseProduct): void {
  client.setQueryData<CaisseCatalog>(
    caisseKeys.catalog(space, config),
    (held) => held && { ...held, products: [...held.products.filter(({ id }) => id !== product.id), product] },
  );
}

/** The same, and the catalogue is read again. */
export function putInCatalog(client: QueryClient, space: string, config: number, product: CaisseProduct): void {
  showInCatalog(client, space, config, product);
  void client.invalidateQueries({ queryKey: caisseKeys.catalog(space, config) });
}
