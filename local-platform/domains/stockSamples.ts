// A pharmacy's shelves and store room, some counts, and two months of operations.
import { day } from "../clock";
import type { Space } from "../people";
import type { Sample } from "../sample";
import { contacts } from "./contacts";
import { products } from "./products";
import { addOperation, internal, locations, operations, operationTypes, quants } from "./warehouse";

export function sampleStock(space: Space, { times, int, pick, chance }: Sample) {
  const stocked = products(space).where(({ stockable }) => stockable);
  const [stock] = internal(space);
  const isLarge = stocked.length > 100; // it has a store room of its own
  const room = isLarge ? locations(space).add({ name: "Réserve", usage: "internal" }) : undefined;
  const lay = (productId: number, locationId: number, quantity: number) =>
    quants(space).add({ productId, locationId, quantity, counted: null, countedAt: 0 });
  for (const { id } of stocked) {
    if (chance(0.9)) lay(id, stock!.id, chance(0.05) ? 0 : int(1, 140));
    if (room && chance(0.15)) lay(id, room.id, int(10, 400));
  }
  const shelves = quants(space).where(({ locationId }) => locationId === stock!.id);
  times(12, (index) => {
    const quant = shelves[index * 3]!;
    const counted = Math.max(0, quant.quantity + pick([0, 0, -1, -3, 2]));
    quants(space).change(quant, { counted, countedAt: quant.quantity + (index % 5 ? 0 : 4) });
  });

  const partners = { incoming: ({ supplier }: { supplier: boolean }) => supplier, outgoing: () => true };
  times(70, (index) => {
    const type = pick(operationTypes(space).all());
    const partner = type.code === "internal" ? null : pick(contacts(space).where(partners[type.code])).id;
    const date = day(index - 62);
    const isPast = index < 56;
    const state = isPast ? pick(["done", "done", "done", "cancel"] as const) : undefined;
    const lines = Array.from({ length: int(1, 6) }, () => ({ productId: pick(stocked).id, quantity: int(1, 30) }));
    const moved = addOperation(space, {
      typeId: type.id,
      partnerId: partner,
      scheduledDate: `${date}T09:${int(10, 59)}:00Z`,
      origin: partner && chance(0.4) ? `${type.code === "incoming" ? "P" : "S"}00${int(10, 99)}` : "",
      lines,
      ...(type.code === "internal" && room && { locationId: room.id }),
      ...(state && { state }),
    });
    if (state === "done") operations(space).change(moved, { dateDone: `${date}T15:30:00Z` });
    else if (!isPast && chance(0.4)) operations(space).change(moved, { state: "assigned" });
  });
}
