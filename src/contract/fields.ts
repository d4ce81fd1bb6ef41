// The rules that nearly every request body is made of. The app and the local platform read the same ones.
import { z } from "zod";
import { ERP_CREATE_ACTIONS } from "./answers";

export {
  type AppRights,
  type DocumentLine,
  ERP_BUILTINS,
  ERP_CREATE_ACTIONS,
  ERP_LINK_ITEMS_MAX,
  type ErpContext,
  erpRecordLink,
  IDEMPOTENCY_HEADER,
  type ListPage,
  type LookupOption,
  type Money,
  money,
  type Named,
  type RecordLink,
} from "./answers";

const REFUSED = "validation_failed";

export const id = z.number().int().positive();
export const relation = z.number().int().min(0, REFUSED).meta({ blank: 0 }); // 0 clears it
export const ids = (max: number) => z.array(id).max(max, REFUSED).meta({ blank: [] });
export const amount = (max = 1e12) => z.number().min(0, REFUSED).max(max, REFUSED);
export const day = z.string().regex(/^\d{4}-\d{2}-\d{2}$/, REFUSED);
export const realDay = day.refine((text) => new Date(`${text}T00:00Z`).toJSON()?.startsWith(text), REFUSED); // no 30 February
/** With a least length the text is required: one that is missing fails under the same code. `long`: the code above `max`. */
export const text = (max: number, min = 0, code = REFUSED, long = min ? REFUSED : code) =>
  z
    .string(min ? { error: code } : {})
    .trim()
    .min(min, code)
    .max(max, long)
    .meta({ max });

/** Exactly the empty text, or a trimmed text that passes: a field can be cleared, but not filled with spaces. */
export const emptyOr = (code: string, passes: (text: string) => boolean) =>
  z
    .string()
    .refine((raw) => raw === "" || passes(raw.trim()), code)
    .transform((raw) => raw.trim());

export const email = emptyOr("email_invalid", (text) => z.email().safeParse(text).success)
  .refine((text) => text.length <= 120, REFUSED)
  .meta({ max: 120, kind: "email" });
export const phone = emptyOr("phone_invalid", (text) => /^\+?[\d ().-]{6,20}$/.test(text)).meta({
  max: 20,
  kind: "phone",
});
export const site = emptyOr(REFUSED, (text) => text.length <= 120 && !/\s/.test(text)).meta({ max: 120, kind: "site" });

type Traits = { type: string; max?: number; kind?: "email" | "phone" | "site"; blank?: unknown };
/** What a rule says of its field, whatever it is wrapped in. */
export function traitsOf(rule: z.ZodType): Traits {
  const {
    type,
    innerType,
    in: before,
    out,
  } = rule.def as unknown as Record<"innerType" | "in" | "out", z.ZodType | undefined> & Traits;
  const inner = innerType ?? (out?.def.type === "transform" ? before : out);
  return { ...(inner ? traitsOf(inner) : { type }), ...rule.meta() };
}

/** A body or a query whose members came as texts (an address, a form with a photo): each is read as its rule wants it. */
export function fromTexts<S extends z.ZodType>(schema: S) {
  const { shape } = schema as unknown as z.ZodObject;
  const read = (rule: z.ZodType, raw: unknown) => {
    if ((typeof raw !== "string" && raw !== null) || rule.safeParse(raw).success) return raw;
    const { type, blank } = traitsOf(rule);
    const text = raw?.trim();
    if (!text || (blank === 0 && /^(null|false)$/.test(text))) return blank; // left out, unless the rule has a value for nothing
    if (type === "number") return Number(text.replace(/\s/g, "").replace(",", "."));
    if (type !== "array" && type !== "boolean") return raw;
    try {
      return JSON.parse(text);
    } catch {
      return raw; // the rule refuses it
    }
  };
  const readAll = (body: object) =>
    Object.fromEntries(
      Object.entries(body).map(([name, raw]) => [name, shape[name] ? read(shape[name] as z.ZodType, raw) : raw]),
    );
  return z.preprocess((body) => (body && typeof body === "object" ? readAll(body) : body), schema);
}

export const ERP_LIST_DEFAULT_LIMIT = 30;
export const ERP_LIST_MAX_LIMIT = 100;
const listQuery = z.object({
  q: z.string().trim().max(100).default(""),
  limit: z.number().int().min(1).max(ERP_LIST_MAX_LIMIT).default(ERP_LIST_DEFAULT_LIMIT),
  offset: z.number().int().min(0).max(100000).default(0),
});
export const erpListQuerySchema = fromTexts(
  listQuery.extend({ filter: text(40, 1).optional(), sort: text(40, 1).optional() }),
);
/** The query of a list, with members of its own; the first filter and the first sort are the defaults. */
export const erpListQuery = <M extends z.ZodRawShape = Record<never, never>>(
  filters: readonly string[],
  sorts: readonly string[],
  more?: M,
) =>
  fromTexts(
    listQuery.extend({
      filter: z.enum(filters, REFUSED).default(filters[0]!),
      sort: z.enum(sorts, REFUSED).default(sorts[0]!),
      ...(more as M),
    }),
  );

export const erpWriteDateSchema = z.string().regex(/^\d{4}-\d{2}-\d{2} \d{2}:\d{2}:\d{2}(\.\d+)?$/, REFUSED);
/**
 * The update body of a create body: nothing required, no defaults, and the write date of the values shown.
 * A text that was emptied clears its field or is refused; left out, it would pass for unchanged.
 */
export function withWriteDate<S extends z.ZodObject>(create: S) {
  const fields = Object.entries(create.shape).map(([name, rule]) => {
    const plain = (rule instanceof z.ZodDefault ? rule.def.innerType : rule) as z.ZodType;
    const { type, max } = traitsOf(plain);
    const isWritten = type === "string" && max !== undefined; // a day, an address in a table aren't
    return [name, isWritten ? plain.optional().meta({ blank: "" }) : plain.optional()] as const;
  });
  return z.object({ ...Object.fromEntries(fields), writeDate: erpWriteDateSchema }) as unknown as z.ZodType<
    Partial<z.output<S>> & { writeDate: string }
  >;
}

export const ERP_LINES_MAX = 100;
export const ERP_UPLOAD_TYPES = ["image/png", "image/jpeg", "image/webp", "application/pdf"];
export const ERP_MAX_UPLOAD_MB = 10;
export const erpAttachmentSchema = fromTexts(
  z.object({
    resModel: z
      .string()
      .trim()
      .regex(/^[a-z][a-z0-9_]*(\.[a-z0-9_]+)+$/, REFUSED),
    resId: id,
  }),
);
export const erpCreateActionSchema = z.enum(ERP_CREATE_ACTIONS);
