import type { Money, Named } from "./fields";

export const CAISSE_PAYMENT_KINDS = ["cash", "mobile_money", "card", "bank", "pay_later"] as const;
export type CaissePaymentKind = (typeof CAISSE_PAYMENT_KINDS)[number];

export type CaisseSessionState = "opened" | "opening_control" | "closing_control" | "closed";
/** A register. */
export type CaisseConfig = Named & {
  restaurant: boolean;
  currency: string;
  session: (Named & { state: CaisseSessionState; userName: string; startAt: string | null }) | null; // current or last
  offline: { enabled: boolean } | null;
  paymentMethods: (Named & { kind: CaissePaymentKind; isCash: boolean })[];
  canManageProducts: boolean;
  canSetPrice: boolean;
  manualDiscount: boolean;
  cashControl: boolean;
  lastClosing: { cash: Money };
};

export type CaisseTax = { id: number; amount: number; amountType: "percent" | "fixed"; priceInclude: boolean };
export type CaisseProduct = Named & {
  price: Money; // as the register shows it
  unitPrice: number; // where the taxes start from
  taxIds: number[];
  offlineSellable: boolean;
  sig: string | null; // the platform's signature of the price
  askPrice: boolean;
  categoryIds: number[];
  barcode: string | null;
  code: string | null;
  imageUrl: string | null;
  toWeight: boolean;
};
export type CaisseCatalog = {
  configId: number;
  fetchedAt: string;
  etag?: string; // the phone notes it; the platform sends it as a header
  currency: string;
  currencyRounding: number;
  taxRounding: "round_per_line" | "round_globally";
  taxIncluded: boolean;
  cashRounding: { rounding: number; method: "UP" | "DOWN" | "HALF-UP" } | null;
  rate: { cdfPerUsd: number | null; date: string };
  truncated: boolean;
  categories: Named[];
  products: CaisseProduct[];
  taxes: CaisseTax[];
};

/** Lets a cashier sell without network for as long as the session is open. `login`: the cashier's number on tickets. */
export type OfflinePass = { sessionId: number; login: number };
