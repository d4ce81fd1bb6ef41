// Sales that a register takes without a network. They reach the space later, each under its own key.
import { z } from "zod";
import { ERROR_CODES } from "./errors";
import { amount, day, id } from "./fields";

const REFUSED = ERROR_CODES.validationFailed;
const MOST_MONEY = 1e9;

/** What a phone may take on before it must reach the space. */
export const CAISSE_OFFLINE_LIMITS = {
  maxPendingSales: 300,
  maxPendingHours: 72,
  catalogMaxAgeHours: 72,
  maxPendingUsd: 2000,
};

export const CAISSE_OFFLINE_REFERENCE = /^\d{5,}-\d{3,}-\d{4,}$/;
/** The number of an offline ticket: session, cashier's pass, and the phone's own count. */
export const caisseOfflineReference = (session: number, login: number, sequence: number): string =>
  [String(session).padStart(5, "0"), String(login).padStart(3, "0"), String(sequence).padStart(4, "0")].join("-");

const money = amount(MOST_MONEY);
const instant = z.iso.datetime({ offset: true, error: REFUSED });

export const caisseOfflineLineSchema = z.object({
  productId: id,
  qty: z.number().gt(0, REFUSED).max(100_000, REFUSED),
  discount: amount(100).optional(),
  price: money,
  sig: z.string().max(64, REFUSED).nullable(), // of the catalogue's price; null: another price
  total: z.number().min(-MOST_MONEY).max(MOST_MONEY),
});
export const caisseOfflineOrderSchema = z.object({
  clientKey: z.guid(REFUSED),
  reference: z.string().regex(CAISSE_OFFLINE_REFERENCE, REFUSED),
  sessionId: id,
  configId: id,
  soldAt: instant,
  sentAt: instant, // written anew by the outbox at each send
  lines: z.array(caisseOfflineLineSchema).min(1, REFUSED).max(200, REFUSED),
  total: money, // what was collected
  currency: z.string().regex(/^[A-Z]{3}$/, REFUSED),
  cash: z.object({ methodId: id, received: money, change: money }),
  partnerId: id.nullish(),
  rate: z.object({ cdfPerUsd: z.number().gt(0, REFUSED).nullable(), date: day }).nullish(),
  catalogAt: instant,
});
export type CaisseOfflineOrder = z.input<typeof caisseOfflineOrderSchema>;

/** What the space corrected or noted while it recorded a sale. */
export const CAISSE_OFFLINE_FLAGS = [
  "rounding_gap",
  "rescue_session",
  "product_archived",
  "partner_dropped",
  "price_unsigned",
  "price_not_allowed",
  "discount_not_allowed",
  "clock_skew",
  "late",
] as const;
export type CaisseOfflineFlag = (typeof CAISSE_OFFLINE_FLAGS)[number];

/** Why the space left a sale to a manager. */
export const CAISSE_OFFLINE_REASONS = [
  "amount_gap",
  "duplicate_reference",
  "pass_unknown",
  "product_deleted",
  "cash_method_missing",
  "config_missing",
  "rights_revoked",
  "currency_changed",
  "order_failed",
  "refused",
] as const;
export type CaisseOfflineReason = (typeof CAISSE_OFFLINE_REASONS)[number];
