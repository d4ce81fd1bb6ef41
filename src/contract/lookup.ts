// The small tables that relation fields choose from.
import { z } from "zod";
import { fromTexts, id, ids, type LookupOption, text } from "./fields";

type Kind = { filters?: readonly string[]; parent?: "optional" | "required"; creatable?: true };
const KINDS = {
  partner: { filters: ["customer", "vendor", "company"] },
  product: { filters: ["sale", "purchase", "storable", "expense", "manufacture"] },
  uom: { parent: "optional" },
  "payment-term": {},
  tax: { filters: ["sale", "purchase"] },
  currency: {},
  user: {},
  "crm-team": {},
  "crm-tag": { creatable: true },
  "partner-category": { creatable: true },
  country: {},
  "country-state": { parent: "required" },
  location: { filters: ["internal", "scrap", "transit"] },
  "picking-type": { filters: ["incoming", "outgoing", "internal"] },
  lot: { parent: "required" },
  "scrap-reason": {},
  "product-category": {},
  "pos-category": {},
  bom: { parent: "optional" },
  warehouse: {},
  department: {},
  job: {},
  employee: {},
  "employee-category": { creatable: true },
  "work-location": {},
  "utm-source": {},
  "recruitment-degree": {},
  "refuse-reason": {},
  "applicant-category": { creatable: true },
  project: {},
  "task-stage": { parent: "required" },
  "project-tag": { creatable: true },
} satisfies Record<string, Kind>;
export type LookupKind = keyof typeof KINDS;
const kinds: Record<string, Kind> = KINDS;

export const ERP_LOOKUP_KINDS = Object.keys(KINDS) as LookupKind[];
export const erpLookupKindSchema = z.enum(ERP_LOOKUP_KINDS);
export const isErpLookupKind = (kind: string): kind is LookupKind => Object.hasOwn(KINDS, kind);
export const ERP_LOOKUP_CREATABLE = ERP_LOOKUP_KINDS.filter((kind) => kinds[kind]?.creatable);
export const isErpLookupCreatable = (kind: string) => ERP_LOOKUP_CREATABLE.includes(kind as LookupKind);
export const erpLookupFiltersOf = (kind: LookupKind) => kinds[kind]?.filters ?? [];
export const ERP_LOOKUP_FILTERS = Object.fromEntries(ERP_LOOKUP_KINDS.map((kind) => [kind, erpLookupFiltersOf(kind)]));
export const ERP_LOOKUP_PARENT = ERP_LOOKUP_KINDS.filter((kind) => kinds[kind]?.parent);
export const ERP_LOOKUP_PARENT_REQUIRED = ERP_LOOKUP_KINDS.filter((kind) => kinds[kind]?.parent === "required");

export const ERP_LOOKUP_DEFAULT_LIMIT = 20;
export const ERP_LOOKUP_MAX_LIMIT = 50;
export const ERP_LOOKUP_ALL_MAX = 2000;
export const ERP_LOOKUP_IDS_MAX = 100;
export const LOOKUP_ALL_STALE_MS = 600_000;

export type LookupScope = { kind: LookupKind; filter?: string; parent?: number };
export type LookupPage = { items: LookupOption[]; more: boolean };
export const erpLookupQuerySchema = fromTexts(
  z.object({
    q: text(100).default(""),
    filter: text(30, 1).optional(),
    parent: id.optional(),
    limit: z.number().int().min(1).max(ERP_LOOKUP_MAX_LIMIT).default(ERP_LOOKUP_DEFAULT_LIMIT),
    all: z.literal("1").optional(),
    ids: z
      .preprocess((raw) => (typeof raw === "string" ? raw.split(",").map(Number) : raw), ids(ERP_LOOKUP_IDS_MAX))
      .optional(), // "12,40"
  }),
);
export const erpLookupCreateSchema = z.object({ name: text(60, 1) });
