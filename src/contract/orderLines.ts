// The lines of quotations, sales and purchase orders: products, with titles and notes between them.
import { z } from "zod";
import { ERROR_CODES } from "./errors";
import { amount, ERP_LINES_MAX, id, text } from "./fields";

export const LINE_DISPLAY_TYPES = ["line_section", "line_note"] as const;

const REFUSED = ERROR_CODES.validationFailed;
const refused = (field: string) => ({ path: [field], message: REFUSED });

export const orderLineSchema = (mostPieces: number) =>
  z
    .object({
      id: id.optional(),
      displayType: z.enum(LINE_DISPLAY_TYPES).optional(),
      productId: id.optional(),
      label: text(1000).optional(),
      quantity: amount(mostPieces),
      priceUnit: amount(1e9).optional(),
      discount: amount(100).optional(), // per cent
    })
    .refine((line) => !line.displayType === !!line.productId, refused("productId"))
    .refine((line) => (line.displayType ? line.quantity === 0 : line.quantity > 0), refused("quantity"))
    .refine((line) => (line.displayType ? line.label : line.label === undefined), refused("label"))
    .refine((line) => !line.displayType || line.priceUnit === undefined, refused("priceUnit"))
    .refine((line) => !line.displayType || !line.discount, refused("discount"));

/** At least one of them is a product. */
export const orderLinesSchema = (line: ReturnType<typeof orderLineSchema>) =>
  z
    .array(line)
    .min(1, REFUSED)
    .max(ERP_LINES_MAX, REFUSED)
    .refine((lines) => lines.some(({ displayType }) => !displayType), REFUSED);
