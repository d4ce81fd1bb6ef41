// A record's messages, activities and files.
import { z } from "zod";
import { day, fromTexts, id, text } from "./fields";

/** The kind named in the path, and the model that an upload names. */
export const ERP_CHATTER_KINDS = {
  "sale-order": "sale.order",
  invoice: "account.move",
  payment: "account.payment",
  "purchase-order": "purchase.order",
  lead: "crm.lead",
  partner: "res.partner",
  picking: "stock.picking",
  scrap: "stock.scrap",
  product: "product.template",
  production: "mrp.production",
  leave: "hr.leave",
  allocation: "hr.leave.allocation",
  expense: "hr.expense",
  "expense-report": "hr.expense.sheet",
  applicant: "hr.applicant",
  task: "project.task",
} as const;
export type ChatterKind = keyof typeof ERP_CHATTER_KINDS;
export const ERP_CHATTER_KIND_LIST = Object.keys(ERP_CHATTER_KINDS) as ChatterKind[];
export const isErpChatterKind = (kind: unknown): kind is ChatterKind =>
  typeof kind === "string" && Object.hasOwn(ERP_CHATTER_KINDS, kind);
export const ERP_CHATTER_NO_ATTACHMENTS: ChatterKind[] = ["applicant"];
export const chatterServesAttachments = (kind: ChatterKind) => !ERP_CHATTER_NO_ATTACHMENTS.includes(kind);
export const ERP_CHATTER_DOWNLOAD_MAX_MB = 20;

export const erpChatterQuerySchema = fromTexts(
  z.object({ before: id.optional(), limit: z.number().int().min(1).max(50).default(20) }),
);
export const erpChatterNoteSchema = z.object({ body: text(4000, 1) });
export const erpChatterActivitySchema = z.object({
  typeId: id,
  date: day,
  summary: text(120).optional(),
  note: text(1000).optional(),
  userId: id.optional(),
});
export type ActivityInput = z.infer<typeof erpChatterActivitySchema>;

export type ChatterMessage = {
  id: number;
  date: string;
  author: { name: string; avatarUrl: string | null } | null;
  kind: string;
  body: string;
  tracking: { field: string; from: string | null; to: string | null }[];
  attachments: { id: number; name: string; mimeType: string }[];
};
export type ChatterActivity = {
  id: number;
  type: string;
  kind: string;
  summary?: string;
  note?: string;
  user?: string;
  deadline: string;
  canDone: boolean;
};
export type ChatterAttachment = { id: number; name: string; mimeType: string; size: number };
export type ChatterPage = {
  messages: ChatterMessage[];
  more: boolean;
  activities: ChatterActivity[];
  activityTypes: { id: number; name: string }[];
  canSchedule: boolean;
  canPost: boolean;
  attachments: ChatterAttachment[];
  attachmentCount: number;
};
