// Syrups and soaps made in the house, two months of them.
import { usersOf } from "../chatter";
import { day } from "../clock";
import type { Space } from "../people";
import type { Sample } from "../sample";
import { newProduction, reserved } from "./fabricationOrders";
import { boms, productions } from "./fabricationTables";
import { orders } from "./ventes";

export function sampleProductions(space: Space, { times, int, pick, chance }: Sample) {
  const bills = boms(space).where(({ type }) => type === "normal");
  const sales = orders(space).where(({ state }) => state === "sale");
  times(90, (index) => {
    const { id: bomId, productId, quantity } = pick(bills);
    const date = day(index - 78);
    const isPast = index < 70;
    const made = newProduction(space, {
      productId,
      bomId,
      quantity: quantity * int(1, 8),
      dateStart: `${date}T${pick(["07", "09", "13"])}:00:00Z`,
      userId: pick(usersOf(space)).id,
      origin: sales.length && chance(0.3) ? pick(sales).number : "",
    });
    const state = isPast
      ? pick(["done", "done", "done", "done", "cancel"] as const)
      : pick(["draft", "confirmed", "confirmed", "confirmed", "progress", "to_close"] as const);
    const row = productions(space).add({ ...made, state });
    if (state === "done") {
      const produced = chance(0.2) ? Math.ceil(row.quantity * 0.8) : row.quantity;
      const components = row.components.map((one) => ({
        ...one,
        quantity: Math.ceil((one.demand * produced) / row.quantity),
        picked: true,
      }));
      productions(space).change(row, { produced, components, dateFinished: `${date}T15:30:00Z` });
    } else if (state !== "draft" && state !== "cancel") {
      const producing = state === "confirmed" ? 0 : state === "to_close" ? row.quantity : Math.ceil(row.quantity / 2);
      productions(space).change(row, { producing, components: reserved(space, row) });
    }
  });
}
