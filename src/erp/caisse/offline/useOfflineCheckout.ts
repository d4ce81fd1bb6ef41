import { useRef, useState } from "react";
import type { CaisseConfig } from "@/contract/caisse";
import { caisseOfflineOrderSchema } from "@/contract/caisseOffline";
import type { CaisseTotals } from "@/contract/caisseTaxes";
import { ApiError } from "@/core/apiError";
import { useAuth } from "@/core/auth";
import { cents } from "@/core/round";
import { clockRead } from "@/core/serverClock";
import { useCompanyName } from "@/erp/framework";
import { newId } from "@/offline/connectivity";
import { getOutbox, outboxKey } from "@/offline/outbox/phoneOutbox";
import { queryClient } from "@/offline/queryClient";
import { type CaisseCart, cartFingerprint } from "../cart/cart";
import { cart, getCart, useCart } from "../cart/carts";
import { cashOf } from "../payment/paymentLines";
import { useFrozen } from "../payment/useFrozen";
import { commitOfflineSale } from "./commitOfflineSale";
import { buildOfflineSale, nextTicketSeq } from "./offlineSale";
import { type OfflineSaleBlock, offlineSaleCheck } from "./offlineSaleCheck";
import { offlineTicketKey, offlineTicketOf } from "./offlineTicket";
import { heldFor, useOfflineSaleContext } from "./useOfflineSaleCheck";

type Attempt = { clientKey: string; seq: number; fingerprint: string };
/** none: nothing was done, and there is nothing to say. */
export type CheckoutResult =
  { status: "sold"; clientKey: string } | { status: "refused"; block: OfflineSaleBlock } | { status: "none" };

/**
 * A counter sale in cash without a network. `sell` moves the cart into the outbox; it fails with what the phone refused,
 * and the cart is then as before. `label` names the sale among the pending sends. Once it is sold, the form stays as it
 * is until `end`: the ticket takes its place.
 */
export function useOfflineCheckout({
  space,
  configId,
  cartKey,
  config,
  typed,
  onSaving,
}: {
  space: string;
  configId: number;
  cartKey: string;
  config: CaisseConfig;
  typed: number | null; // the cash received; null: the exact amount
  onSaving(isSaving: boolean): void;
}) {
  const context = useOfflineSaleContext(space, configId, config);
  const company = useCompanyName(space) ?? "";
  const cashier = useAuth().principal?.name ?? "";
  const [isSaving, setSaving] = useState(false);
  const current = useFrozen(useCart(cartKey), isSaving);
  const isBusy = useRef(false); // at once, unlike the state: a second tap may come before the next drawing
  const attempt = useRef<Attempt | null>(null);

  const { catalog } = context;
  const pendingCount = useFrozen(context.pending.length, isSaving);
  const verdict = offlineSaleCheck(context, current);
  const method = cashOf(config.paymentMethods);
  const due = verdict.ok ? verdict.totals.due : null;
  const received = typed ?? due ?? 0;
  const currency = catalog?.currency ?? config.currency;
  const canSell = !!current.lines.length && !!method && due !== null && received >= due && !isSaving;

  /** A retry of the same cart keeps its key and its number: the phone may hold the first try after all. */
  async function attemptFor(owner: string, sold: CaisseCart, sessionId: number, login: number): Promise<Attempt> {
    const fingerprint = cartFingerprint(sold);
    if (attempt.current?.fingerprint !== fingerprint)
      attempt.current = { clientKey: newId(), seq: await nextTicketSeq(owner, space, sessionId, login), fingerprint };
    return attempt.current;
  }

  async function store(
    label: (reference: string, due: number) => string,
    now: number,
    totals: CaisseTotals,
  ): Promise<CheckoutResult> {
    const owner = outboxKey();
    const { pass, catalog: priced } = heldFor(space, configId, config, getOutbox());
    if (!owner || !pass || !priced || !method) return { status: "none" };
    const sold = getCart(cartKey);
    const taken = cents(typed ?? totals.due);
    const cash = { methodId: method.id, received: taken, change: cents(taken - totals.due) };
    const bodyFor = ({ clientKey, seq }: Pick<Attempt, "clientKey" | "seq">) =>
      buildOfflineSale({ clientKey, pass, seq, configId, catalog: priced, cart: sold, totals, cash, now });
    // What the space can't read would stay on the phone for ever, its money taken. Asked before a ticket number is used.
    if (!caisseOfflineOrderSchema.safeParse(bodyFor({ clientKey: newId(), seq: 1 })).success)
      throw new ApiError(422, "validation_failed");
    const body = bodyFor(await attemptFor(owner, sold, pass.sessionId, pass.login));
    const ticket = offlineTicketOf(body, sold, totals, { company, configName: config.name, cashier });
    queryClient.setQueryData(offlineTicketKey(space, body.clientKey), ticket);
    await commitOfflineSale(space, cartKey, body, label(body.reference, totals.due));
    attempt.current = null;
    return { status: "sold", clientKey: body.clientKey };
  }

  function begin(): void {
    setSaving(true);
    onSaving(true);
    cart.setLocked(cartKey, true);
  }
  function end(): void {
    setSaving(false);
    onSaving(false);
  }

  async function checkAndStore(label: (reference: string, due: number) => string): Promise<CheckoutResult> {
    const clock = await clockRead();
    const sold = getCart(cartKey);
    const now = offlineSaleCheck({ ...heldFor(space, configId, config, getOutbox()), ...clock }, sold);
    if (!now.ok) return { status: "refused", block: now.block };
    if (!sold.lines.length || (typed ?? Infinity) < now.totals.due) return { status: "none" };
    begin();
    return store(label, clock.now, now.totals).finally(() => cart.setLocked(cartKey, false));
  }

  async function sell(label: (reference: string, due: number) => string): Promise<CheckoutResult> {
    if (isBusy.current || !canSell) return { status: "none" };
    isBusy.current = true;
    let isSold = false;
    return checkAndStore(label)
      .then((result) => {
        isSold = result.status === "sold";
        return result;
      })
      .finally(() => {
        isBusy.current = false;
        if (!isSold) end();
      });
  }

  return {
    verdict,
    refusedLine: current.lines.find(({ productId }) => !verdict.ok && productId === verdict.productId),
    method,
    currency,
    cdfRate: currency === "USD" ? (catalog?.rate.cdfPerUsd ?? null) : null,
    pendingCount,
    due,
    received,
    change: due === null ? 0 : cents(received - due), // below 0: still missing
    canSell,
    isSaving,
    sell,
    end,
  };
}
