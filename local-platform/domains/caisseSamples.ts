// Two registers and a tearoom, with a month of sales.
import { now } from "../clock";
import { cents } from "../money";
import type { Space } from "../people";
import type { Sample } from "../sample";
import { addSale, type Order, orders, settled, submit, totalsOf } from "./caisseOrders";
import { floors, isSold, methods, places, type Register, registers, sessions, tillProducts } from "./caisseRegisters";
import { cashOf, newSession } from "./caisseSessions";
import { contacts } from "./contacts";
import { posCategories, products } from "./products";

const HOUR = 3_600_000;
const DAYS = 20;
const METHODS = [
  { name: "Espèces", kind: "cash", isCash: true },
  { name: "M-Pesa", kind: "mobile_money", isCash: false },
  { name: "Airtel Money", kind: "mobile_money", isCash: false },
  { name: "Carte bancaire", kind: "card", isCash: false },
  { name: "Compte client", kind: "pay_later", isCash: false },
] as const;
const CATEGORIES = [
  ...["Douleur et fièvre", "Antibiotiques", "Paludisme", "Toux et rhume", "Estomac", "Allergies", "Vitamines"],
  ...["Bébé", "Maman", "Peau", "Cheveux", "Dents", "Yeux", "Premiers soins", "Pansements", "Diabète", "Tension"],
  ...["Matériel médical", "Gants et masques", "Savons", "Parfums", "Lait infantile", "Eau", "Jus", "Biscuits"],
  ...["Compléments", "Saison"],
];
const TABLES = 12;

const REGISTERS: Partial<Register>[] = [
  { name: "Comptoir", offline: true, cashRounding: { rounding: 0.05, method: "HALF-UP" } },
  { name: "Guichet de garde", priceControl: "managers", manualDiscount: false, categoryIds: [1, 2] },
  { name: "Salon de thé", restaurant: true, cashControl: false, methodIds: [1, 2] },
];

export function fillTill(space: Space, sample: Sample) {
  const { times, pick, int, chance } = sample;
  const isInFrancs = space.currency === "CDF";
  for (const method of METHODS) methods(space).add(method);
  for (const given of REGISTERS)
    registers(space).add({
      name: "",
      restaurant: false,
      offline: false,
      cashControl: true,
      authorizedDifference: isInFrancs ? 5000 : 2,
      priceControl: "all",
      manualDiscount: true,
      cashRounding: null,
      categoryIds: [],
      methodIds: METHODS.map((_, index) => index + 1),
      ...given,
      ...(isInFrancs && { cashRounding: { rounding: 50, method: "HALF-UP" } }),
    });
  if (!isInFrancs) spreadOverCategories(space);
  const sellable = products(space).where((product) => isSold(registers(space).get(1), product));
  for (const { id } of sellable.filter((_, index) => index % 90 === 7))
    tillProducts(space).add({ productId: id, askPrice: id % 2 === 0, toWeight: id % 2 === 1 });
  for (const name of ["Salle", "Terrasse"]) floors(space).add({ name, configId: 3 });
  times(TABLES, (index) => {
    places(space).add({ name: String(index + 1), floorId: index < 8 ? 1 : 2, seats: pick([2, 4, 4, 6]) });
  });

  const customers = contacts(space).where(({ customer, id }) => customer && id > 1);
  const sell = (register: Register, date: number) => {
    const offered = products(space).where((product) => isSold(register, product));
    const lines = Array.from({ length: int(1, 4) }, () => {
      const discount = register.manualDiscount && chance(0.08) ? { discount: 10 } : {};
      return { productId: pick(offered).id, qty: int(1, 3), ...discount };
    });
    const totals = totalsOf(space, register, lines);
    const method = register.methodIds[chance(0.7) ? 0 : 1]!;
    const [due, step] = method === 1 ? [totals.due, isInFrancs ? 500 : 5] : [totals.total, 0];
    const amount = step && chance(0.5) ? Math.ceil(due / step) * step : due;
    const partnerId = chance(0.15) ? pick(customers).id : 0;
    const payments = settled(space, register, totals, [{ methodId: method, amount }], partnerId);
    const session = sessions(space)
      .where(({ configId }) => configId === register.id)
      .at(-1)!;
    const about = { date: new Date(date).toISOString(), cashier: session.userName, partnerId };
    return addSale(space, session, lines, { ...about, tableId: 0, customerCount: 0, payments });
  };

  for (const register of registers(space).all())
    for (let daysAgo = DAYS; daysAgo >= 0; daysAgo--) {
      if (!daysAgo && register.id === 2) continue; // closed today
      const start = daysAgo ? morningOf(daysAgo) : now().getTime() - 3 * HOUR;
      const { name } = space.employees[register.id === 1 ? 1 : 0]!;
      const session = sessions(space).add({
        ...newSession(space, register.id, name, register.cashControl ? (isInFrancs ? 50_000 : 40) : 0),
        startAt: new Date(start).toISOString(),
      });
      const sold: Order[] = [];
      times(int(3, 8), (index) => sold.push(sell(register, start + (index + 1) * 0.3 * HOUR)));
      if (daysAgo === 3) refund(space, sold[0]!);
      if (!daysAgo) continue;
      const { expected } = cashOf(space, session);
      sessions(space).change(session, {
        state: "closed",
        stopAt: new Date(start + 10 * HOUR).toISOString(),
        countedCash: expected === null ? null : cents(expected - (chance(0.2) ? (isInFrancs ? 500 : 0.5) : 0)),
      });
    }
  seatGuests(space, sample);
}

const morningOf = (daysAgo: number) => {
  const morning = new Date(now().getTime() - daysAgo * 24 * HOUR);
  return morning.setUTCHours(7, 0, 0, 0);
};

/** A pharmacy's shelves: as many as a cashier really has to find the way in. */
function spreadOverCategories(space: Space) {
  for (const name of CATEGORIES) posCategories(space).add({ name });
  const count = posCategories(space).all().length;
  const placed = products(space).where(({ posCategoryIds }) => posCategoryIds.length);
  for (const [index, product] of placed.entries()) product.posCategoryIds = [1 + (index % count)];
}

function refund(space: Space, { id, writeDate, ...sold }: Order) {
  const negative = <T extends { total: number; untaxed: number; qty: number }>(line: T) => ({
    ...line,
    qty: -line.qty,
    total: -line.total,
    untaxed: -line.untaxed,
  });
  const payments = sold.payments.map((payment) => ({ ...payment, amount: -payment.amount }));
  const name = `${sold.name} REMBOURSEMENT`;
  orders(space).add({ ...sold, name, lines: sold.lines.map(negative), payments });
}

function seatGuests(space: Space, { pick, int }: Sample) {
  const register = registers(space).get(3);
  const session = sessions(space)
    .where(({ configId }) => configId === register.id)
    .at(-1)!;
  const offered = products(space).where((product) => isSold(register, product));
  const user = { ...space.employees[0]!, isManager: true };
  for (const tableId of [2, 5, 5, 9]) {
    const lines = Array.from({ length: int(1, 3) }, () => ({ productId: pick(offered).id, qty: int(1, 3) }));
    const order = { sessionId: session.id, lines, payments: [], tableId, customerCount: int(1, 4), draft: true };
    submit(order, { space, user } as Parameters<typeof submit>[1]);
  }
}
