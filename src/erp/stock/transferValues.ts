/*
 * Holds the values of the form for moving or scrapping goods, from their start to the body that is
 * sent. startValues fills the form from the operation types, places and bins, using placesOf and,
 * for a scrap, scrapSource. operationBody later picks the fields that the chosen nature needs and
 * reduces each picked option to its id.
 */
import type { LookupOption } from "@/contract/fields";
import { type EditorLine, toLineInputs } from "@/erp/framework";

/** A transfer and a scrap share one form: what was typed stays while one becomes the other. */
export type OperationFormValues = {
  pickingTypeId: LookupOption | null;
  locationId: LookupOption | null;
  locationDestId: LookupOption | null;
  partnerId: LookupOption | null;
  scheduledDate: string | null;
  origin: string;
  lines: EditorLine[];
  productId: LookupOption | null;
  quantity: number | null;
  uomId: LookupOption | null;
  scrapLocationId: LookupOption | null;
  lotId: LookupOption | null;
  reasonIds: LookupOption[];
  force: boolean; // although the stock would go negative
};
export type Nature = "transfer" | "scrap";

/**
 * A missing place, or one without extra, counts as not internal, so scrapSource then falls back to
 * the first internal place.
 */
const isInternal = (place?: LookupOption | null) => place?.extra?.usage === "internal";

/** Goods are scrapped from the space's own stock. */
export const scrapSource = (place: LookupOption | null, places: LookupOption[]): LookupOption | null =>
  isInternal(place) ? place : (places.find(isInternal) ?? null);

/** Where an operation type takes its goods, and where it brings them. */
export function placesOf(type: LookupOption | null | undefined, places: LookupOption[]) {
  // Without a type the id is undefined and no place matches, which leaves both places null.
  const find = (id: unknown) => places.find((place) => place.id === id) ?? null;
  return { locationId: find(type?.extra?.sourceId), locationDestId: find(type?.extra?.destinationId) };
}

type Tables = { types?: LookupOption[]; places: LookupOption[]; bins?: LookupOption[] };

/** `chosen`: the type that somebody chose before the places were known. */
export function startValues(
  { types, places, bins }: Tables,
  nature: Nature,
  chosen?: LookupOption | null,
): OperationFormValues {
  // The chosen type wins over the first of the list; with neither, the form starts without a type
  // or places.
  const type = chosen ?? types?.[0] ?? null;
  const { locationId, locationDestId } = placesOf(type, places);
  return {
    pickingTypeId: type,
    locationId: nature === "scrap" ? scrapSource(locationId, places) : locationId,
    locationDestId,
    partnerId: null,
    scheduledDate: null,
    origin: "",
    lines: [],
    productId: null,
    quantity: 1,
    uomId: null,
    scrapLocationId: bins?.[0] ?? null,
    lotId: null,
    reasonIds: [],
    force: false,
  };
}

export function operationBody(values: OperationFormValues, nature: Nature) {
  const { productId, quantity, uomId, locationId, reasonIds, lines, force } = values;
  // An origin of spaces only becomes undefined, like an empty one.
  const origin = values.origin.trim() || undefined;
  if (nature === "transfer")
    return {
      pickingTypeId: values.pickingTypeId?.id,
      locationId: locationId?.id,
      locationDestId: values.locationDestId?.id,
      partnerId: values.partnerId?.id,
      scheduledDate: values.scheduledDate ?? undefined,
      origin,
      lines: toLineInputs(lines).map((line) => ({
        productId: line.productId,
        quantity: line.quantity,
        uomId: line.uomId,
      })),
    };
  // The unit is left out when it is the product's own: with uomId 1 on the product, picking 1
  // gives undefined and picking 2 gives 2. A quantity of 0 is kept, as only null becomes
  // undefined, while an empty list of reasons and an unset force are left out.
  return {
    productId: productId?.id,
    quantity: quantity ?? undefined,
    uomId: uomId && uomId.id !== productId?.extra?.uomId ? uomId.id : undefined,
    locationId: locationId?.id,
    scrapLocationId: values.scrapLocationId?.id,
    lotId: values.lotId?.id,
    reasonIds: reasonIds.length ? reasonIds.map(({ id }) => id) : undefined,
    origin,
    force: force || undefined,
  };
}
