// Registers: what they sell, at which price, and who may do what there.
import { createHash } from "node:crypto";
import type {
  CAISSE_PRICE_CONTROLS,
  CaisseCatalog,
  CaisseConfig,
  CaissePaymentMethod,
  CaisseProduct,
  CaisseSessionState,
  CaisseTax,
} from "../../src/contract/caisse";
import { caisseComputeAll } from "../../src/contract/caisseTaxes";
import { day, now } from "../clock";
import { moneyIn } from "../money";
import type { Employee, Space } from "../people";
import { type Row, table } from "../store";
import { type Product, posCategories, products, taxes, units } from "./products";

export type Register = Row & {
  name: string;
  restaurant: boolean;
  offline: boolean;
  cashControl: boolean;
  authorizedDifference: number;
  priceControl: (typeof CAISSE_PRICE_CONTROLS)[number];
  manualDiscount: boolean;
  cashRounding: CaisseCatalog["cashRounding"];
  categoryIds: number[]; // none: it sells all of them
  methodIds: number[];
};
export type Session = Row & {
  configId: number;
  name: string;
  state: CaisseSessionState;
  userName: string;
  startAt: string;
  stopAt: string | null;
  openingCash: number;
  countedCash: number | null;
  openingNotes: string;
  closingNotes: string;
  isRescue: boolean; // holds sales that came after their own session was closed
};
type TillProduct = Row & { productId: number; askPrice: boolean; toWeight: boolean };

export const registers = table<Register>("pos-config");
export const sessions = table<Session>("pos-session");
export const methods = table<Row & Omit<CaissePaymentMethod, "id">>("pos-method");
export const passes = table<Row & { sessionId: number; login: number; person: string }>("pos-pass");
export const floors = table<Row & { name: string; configId: number }>("pos-floor");
export const places = table<Row & { name: string; floorId: number; seats: number }>("pos-table");
/** What the till alone knows of a product. */
export const tillProducts = table<TillProduct>("pos-product");

export const currentSession = (space: Space, configId: number) =>
  sessions(space)
    .where((one) => one.configId === configId && !one.isRescue)
    .at(-1);
export const methodsOf = (space: Space, { methodIds }: Register) => methodIds.map((id) => methods(space).get(id));
const isFree = (priceControl: Register["priceControl"], { isManager }: Employee) =>
  priceControl === "all" || !!isManager;

export function configOf(space: Space, register: Register, user: Employee): CaisseConfig {
  const { id, name, restaurant, offline, cashControl, priceControl, manualDiscount } = register;
  const session = currentSession(space, id);
  const closed = sessions(space).where((one) => one.configId === id && one.countedCash !== null);
  return {
    id,
    name,
    restaurant,
    currency: space.currency,
    session: session
      ? {
          id: session.id,
          name: session.name,
          state: session.state,
          userName: session.userName,
          startAt: session.startAt,
        }
      : null,
    offline: offline ? { enabled: true } : null,
    paymentMethods: methodsOf(space, register).map(({ id, name, kind, isCash }) => ({ id, name, kind, isCash })),
    canManageProducts: !!user.isManager,
    canSetPrice: isFree(priceControl, user),
    manualDiscount,
    cashControl,
    lastClosing: { cash: moneyIn(space, closed.at(-1)?.countedCash ?? 0) },
  };
}
export const maySetPrice = ({ priceControl }: Register, user: Employee) => isFree(priceControl, user);

export const isSold = ({ categoryIds }: Register, product: Product) =>
  product.availableInPos &&
  product.saleOk &&
  (!categoryIds.length || product.posCategoryIds.some((id) => categoryIds.includes(id)));

const taxOf = ({ id, percent, priceInclude }: ReturnType<ReturnType<typeof taxes>["get"]>): CaisseTax => ({
  id,
  amount: percent,
  amountType: "percent",
  priceInclude,
});
export const stepOf = ({ currency }: Space) => (currency === "CDF" ? 1 : 0.01);
const signature = (configId: number, productId: number, price: number) =>
  createHash("sha1").update(`till ${configId} ${productId} ${price}`).digest("hex").slice(0, 16);

export function productOf(space: Space, register: Register, product: Product): CaisseProduct {
  const { id, name, price, taxIds, tracking, posCategoryIds, barcode, code, photo, uomId } = product;
  const applied = taxIds.map((taxId) => taxOf(taxes(space).get(taxId)));
  const shown = caisseComputeAll(applied, price, 1, stepOf(space)).totalIncluded;
  const own = tillProducts(space).where(({ productId }) => productId === id)[0];
  return {
    id,
    name,
    price: moneyIn(space, shown),
    unitPrice: price,
    taxIds,
    offlineSellable: tracking === "none",
    sig: signature(register.id, id, shown),
    askPrice: !!own?.askPrice || price === 0,
    categoryIds: posCategoryIds,
    barcode: barcode || null,
    code: code || null,
    imageUrl: photo && `/erp/${space.subdomain}/images/product.product/${id}?size=128&v=${photo.version}`,
    toWeight: !!own?.toWeight || units(space).get(uomId).family === "weight",
  };
}

/** `sold`: all that the register sells, unless fewer are asked for. */
export function catalogOf(space: Space, register: Register, sold?: Product[]): CaisseCatalog {
  const { id, cashRounding, categoryIds } = register;
  const listed = sold ?? products(space).where((product) => isSold(register, product));
  const offered = posCategories(space).where((one) => !categoryIds.length || categoryIds.includes(one.id));
  return {
    configId: id,
    fetchedAt: now().toISOString(),
    currency: space.currency,
    currencyRounding: stepOf(space),
    taxRounding: "round_per_line",
    taxIncluded: true,
    cashRounding,
    rate: { cdfPerUsd: space.cdfRate, date: day() },
    truncated: false,
    categories: offered.map((one) => ({ id: one.id, name: one.name })),
    products: listed.map((product) => productOf(space, register, product)),
    taxes: taxes(space)
      .where(({ use }) => use === "sale")
      .map(taxOf),
  };
}
