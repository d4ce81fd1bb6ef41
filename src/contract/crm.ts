// Opportunities, their stages, and what is planned on them.
import { z } from "zod";
import {
  amount,
  emptyOr,
  erpListQuery,
  id,
  ids,
  type Money,
  type Named,
  type RecordLink,
  relation,
  text,
  withWriteDate,
} from "./fields";
import { salesIsoDateSchema } from "./ventes";

export const CRM_ACTIVITY_SCOPES = ["mine", "all"] as const;
export type CrmActivityScope = (typeof CRM_ACTIVITY_SCOPES)[number];
export const CRM_ACTIVITY_FILTERS = ["all", "overdue", "today", "planned"] as const;

const REFUSED = "validation_failed";
const isYes = (raw: unknown) => ["true", "1", true].includes(raw as string);
export const crmPipelineQuerySchema = z.object({
  q: text(100).default(""),
  mine: z.preprocess(isYes, z.boolean()).default(false),
});
export const crmActivityListQuerySchema = erpListQuery(CRM_ACTIVITY_FILTERS, ["deadline"], {
  scope: z.enum(CRM_ACTIVITY_SCOPES).default("mine"),
});
export const crmStageMoveSchema = z.object({ stageId: id });
export const crmLostSchema = z.object({ reasonId: id.optional(), note: text(1000).optional() });
export const crmActivityDoneSchema = z.object({ feedback: text(1000).optional() });

const lead = z.object({
  name: text(200, 1),
  partnerId: relation.optional(),
  contactName: text(120).optional(),
  email: emptyOr(REFUSED, (given) => z.email().max(120).safeParse(given).success)
    .meta({ max: 120, kind: "email" })
    .optional(),
  phone: text(40).meta({ max: 40, kind: "phone" }).optional(),
  expectedRevenue: amount().optional(),
  probability: amount(100).optional(),
  priority: z.number().int().min(0).max(3).optional(), // stars
  deadline: salesIsoDateSchema.nullish(),
  tagIds: ids(30).optional(),
  userId: relation.optional(),
  teamId: relation.optional(),
  description: text(4000).optional(),
});
export const crmLeadCreateSchema = lead.extend({ stageId: id.optional() });
export const crmLeadUpdateSchema = withWriteDate(lead); // a stage is changed by a move

// Answers

export type CrmStep = Named & { sequence: number; isWon: boolean };
export type CrmStage = CrmStep & { count: number; total: Money };
export type PlannedState = "overdue" | "today" | "planned";
export type PipelineLead = {
  id: number;
  name: string;
  partnerName: string | null;
  expectedRevenue: Money;
  probability: number; // per cent
  priority: number;
  stageId: number | null;
  activity: { state: PlannedState; date: string } | null; // the next one
};
/** `truncated`: there are more leads than these. */
export type CrmPipeline = { currency: string; stages: CrmStage[]; leads: PipelineLead[]; truncated: boolean };

export type CrmActivity = {
  id: number;
  summary: string | null;
  type: string;
  state: PlannedState;
  date: string;
  lead: Named & { partnerName: string | null };
};

export type CrmLead = {
  id: number;
  name: string;
  state: "open" | "won" | "lost";
  stageId: number | null;
  stage: Named | null;
  stages: CrmStep[];
  lostReason: string | null;
  partner: Named | null;
  partnerName: string | null; // without a record of its own
  contactName: string | null;
  email: string | null;
  phone: string | null;
  expectedRevenue: Money;
  probability: number;
  priority: number;
  deadline: string | null;
  salesperson: string | null;
  user: Named | null;
  team: Named | null;
  tags: Named[];
  description: string | null;
  createdAt: string;
  links: RecordLink[]; // "quotations"
  writeDate: string;
};
