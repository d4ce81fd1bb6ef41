// Opportunities and their road from the first call to the order.
import {
  type CrmActivity,
  type CrmLead,
  type CrmPipeline,
  crmActivityDoneSchema,
  crmActivityListQuerySchema,
  crmLeadCreateSchema,
  crmLeadUpdateSchema,
  crmLostSchema,
  crmPipelineQuerySchema,
  crmStageMoveSchema,
  type PipelineLead,
  type PlannedState,
} from "../../src/contract/crm";
import type { Named } from "../../src/contract/fields";
import { type Activity, activities, markDone, typeOf, usersOf } from "../chatter";
import { day } from "../clock";
import type { Domain } from "../domain";
import { by, matching, pageOf } from "../lists";
import { moneyIn, sum } from "../money";
import type { Space } from "../people";
import { records, verb } from "../records";
import { get, post } from "../routes";
import { FIRST_NAMES, LAST_NAMES } from "../sample";
import { type Row, table } from "../store";
import { contacts } from "./contacts";
import { order, orders } from "./ventes";

type Lead = Row & {
  name: string;
  partnerId: number; // 0: nobody on record
  contactName: string;
  email: string;
  phone: string;
  expectedRevenue: number;
  probability: number;
  priority: number;
  stageId: number;
  isLost: boolean;
  lostReason: string | null;
  deadline: string | null;
  tagIds: number[];
  userId: number;
  teamId: number;
  description: string;
  createdAt: string;
};
export const leads = table<Lead>("lead");
export const stages = table<Row & { name: string; sequence: number; isWon: boolean }>("crm-stage");
const named = (name: string) => table<Row & { name: string }>(name);
const tags = named("crm-tag");
const teams = named("crm-team");
const lostReasons = named("crm-lost-reason");

const PIPELINE_MAX = 200;
const REOPENED = 20; // per cent
const nameOf = (row?: Named) => (row ? { id: row.id, name: row.name } : null);

const planned = (space: Space, id: number) =>
  activities(space)
    .where(({ kind, recordId, isDone }) => kind === "lead" && recordId === id && !isDone)
    .sort(by(({ deadline }) => deadline));
const stateOf = ({ deadline }: Activity): PlannedState =>
  deadline < day() ? "overdue" : deadline === day() ? "today" : "planned";

function card(space: Space, lead: Lead): PipelineLead {
  const { id, name, partnerId, expectedRevenue, probability, priority, stageId } = lead;
  const [next] = planned(space, id);
  return {
    id,
    name,
    partnerName: contacts(space).find(partnerId)?.name ?? (lead.contactName || null),
    expectedRevenue: moneyIn(space, expectedRevenue),
    probability,
    priority,
    stageId,
    activity: next ? { state: stateOf(next), date: next.deadline } : null,
  };
}

const isWon = (space: Space, { stageId }: Lead) => stages(space).get(stageId).isWon;
const firstStage = (space: Space) => stages(space).all()[0]!.id;

const lead = records({
  path: "crm/leads",
  table: leads,
  query: crmPipelineQuerySchema,
  label: ({ name }) => name,
  state: (row, space) => (row.isLost ? "lost" : isWon(space, row) ? "won" : "open"),
  chatter: "lead",
  list: { search: ({ name }) => [name], item: (row, { space }) => card(space, row) },
  detail(row, { space }): Omit<CrmLead, "id" | "writeDate" | "links"> {
    const { partnerId, stageId, userId, teamId, tagIds, contactName, email, phone, description, isLost } = row;
    const partner = contacts(space).find(partnerId);
    const user = usersOf(space).find(({ id }) => id === userId);
    return {
      name: row.name,
      state: isLost ? "lost" : isWon(space, row) ? "won" : "open",
      stageId,
      stage: nameOf(stages(space).get(stageId)),
      stages: stages(space)
        .all()
        .map(({ id, name, sequence, isWon }) => ({ id, name, sequence, isWon })),
      lostReason: row.lostReason,
      partner: nameOf(partner),
      partnerName: partner?.name ?? null,
      contactName: contactName || null,
      email: (partner?.email ?? email) || null,
      phone: (partner?.mobile || partner?.phone || phone) ?? null,
      expectedRevenue: moneyIn(space, row.expectedRevenue),
      probability: row.probability,
      priority: row.priority,
      deadline: row.deadline,
      salesperson: user?.name ?? null,
      user: nameOf(user),
      team: nameOf(teams(space).find(teamId)),
      tags: tags(space)
        .where(({ id }) => tagIds.includes(id))
        .map(({ id, name }) => ({ id, name })),
      description: description || null,
      createdAt: row.createdAt,
    };
  },
  create: {
    schema: crmLeadCreateSchema,
    run: (body, { space, user }) =>
      leads(space).add({
        ...BLANK,
        userId: usersOf(space).find(({ login }) => login === user.login)?.id ?? 0,
        stageId: firstStage(space),
        createdAt: day(),
        ...(body as Partial<Lead> & { name: string }),
      }),
  },
  update: {
    schema: crmLeadUpdateSchema,
    run: (row, body, { space }) => leads(space).change(row, body as Partial<Lead>),
  },
  verbs: {
    stage: verb("write", crmStageMoveSchema, (row: Lead, { stageId }, { space }) => {
      const probability = stages(space).get(stageId).isWon ? 100 : isWon(space, row) ? REOPENED : row.probability;
      leads(space).change(row, { stageId, isLost: false, lostReason: null, probability });
    }),
    won: verb("write", null, (row: Lead, _, { space }) => {
      const won = stages(space).where(({ isWon }) => isWon)[0]!;
      leads(space).change(row, { stageId: won.id, probability: 100, isLost: false });
    }),
    lost: verb("write", crmLostSchema, (row: Lead, { reasonId }, { space }) => {
      const lostReason = reasonId ? lostReasons(space).get(reasonId).name : null;
      leads(space).change(row, { isLost: true, probability: 0, lostReason });
    }),
    restore: verb("write", null, (row: Lead, _, { space }) => {
      leads(space).change(row, { isLost: false, lostReason: null, probability: REOPENED });
    }),
  },
});
const BLANK = {
  partnerId: 0,
  contactName: "",
  email: "",
  phone: "",
  expectedRevenue: 0,
  probability: 10,
  priority: 0,
  isLost: false,
  lostReason: null,
  deadline: null,
  tagIds: [],
  teamId: 1,
  description: "",
};

const STAGES = ["Nouvelle", "Qualifiée", "Proposition", "Gagnée"];
const NEEDS = ["Réassort mensuel", "Dépôt de quartier", "Trousse d'école", "Contrat clinique", "Campagne vaccins"];

export const crmDomain: Domain = {
  slug: "crm",
  app: "crm",
  records: [lead],
  links: [
    {
      from: "contacts",
      key: "leads",
      to: lead,
      rows: (id, space) => leads(space).where(({ partnerId }) => partnerId === id),
    },
    {
      from: lead.path,
      key: "quotations",
      to: order,
      rows: (id, space) => orders(space).where(({ opportunityId }) => opportunityId === id),
    },
  ],
  routes: [
    get("crm/pipeline", crmPipelineQuerySchema, ({ q, mine }, { space, user }): CrmPipeline => {
      const own = usersOf(space).find(({ login }) => login === user.login)?.id;
      const open = leads(space).where(({ isLost, userId }) => !isLost && (!mine || userId === own));
      const found = matching(
        open,
        { q },
        {
          search: ({ name, partnerId, contactName }) => [name, contactName, contacts(space).find(partnerId)?.name],
        },
      );
      return {
        currency: space.currency,
        stages: stages(space)
          .all()
          .map(({ id, name, sequence, isWon }) => {
            const own = found.filter(({ stageId }) => stageId === id);
            const total = moneyIn(
              space,
              sum(own, ({ expectedRevenue }) => expectedRevenue),
            );
            return { id, name, sequence, isWon, count: own.length, total };
          }),
        leads: found.slice(0, PIPELINE_MAX).map((one) => card(space, one)),
        truncated: found.length > PIPELINE_MAX,
      };
    }),
    get("crm/lost-reasons", null, (_, { space }) =>
      lostReasons(space)
        .all()
        .map(({ id, name }) => ({ id, name })),
    ),
    get("crm/activities", crmActivityListQuerySchema, (query, { space, user }) => {
      const leadOf = ({ recordId }: Activity) => leads(space).get(recordId);
      const item = (activity: Activity): CrmActivity => {
        const { id, name, partnerId } = leadOf(activity);
        const { id: own, summary, deadline } = activity;
        const partnerName = contacts(space).find(partnerId)?.name ?? null;
        const type = typeOf(activity).name;
        return {
          id: own,
          summary: summary || null,
          type,
          state: stateOf(activity),
          date: deadline,
          lead: { id, name, partnerName },
        };
      };
      const rules = {
        search: (activity: Activity) => [activity.summary, leadOf(activity).name],
        filters: Object.fromEntries(
          (["overdue", "today", "planned"] as const).map((state) => [state, (one: Activity) => stateOf(one) === state]),
        ),
        sorts: { deadline: by(({ deadline }: Activity) => deadline) },
      };
      const isShown = ({ kind, isDone, login }: Activity) =>
        kind === "lead" && !isDone && (query.scope === "all" || login === user.login);
      return pageOf(activities(space).where(isShown), query, rules, item);
    }),
    post("crm/activities/:id/done", crmActivityDoneSchema, ({ feedback }, call) => markDone(call, feedback), {
      right: "write",
    }),
  ],
  lookups: {
    "crm-team": { rows: (space) => teams(space).all(), option: ({ name }: Named) => ({ label: name }) },
    "crm-tag": {
      rows: (space) => tags(space).all(),
      option: ({ name }: Named) => ({ label: name }),
      create: (name, space) => tags(space).add({ name }),
    },
  },
  setup(space) {
    for (const [index, name] of STAGES.entries())
      stages(space).add({ name, sequence: index + 1, isWon: index === STAGES.length - 1 });
    for (const name of ["Trop cher", "Déjà fourni ailleurs", "Sans réponse"]) lostReasons(space).add({ name });
    for (const name of ["Comptoir", "Grossistes"]) teams(space).add({ name });
    for (const name of ["Clinique", "Urgent", "Export"]) tags(space).add({ name });
  },
  sample(space, { times, int, pick, chance, price, phone, day }) {
    const customers = contacts(space).where(({ customer, id }) => customer && id > 1);
    times(64, (index) => {
      const isKnown = chance(0.6);
      const stageId = int(1, STAGES.length);
      const isLost = chance(0.1);
      const { id } = leads(space).add({
        ...BLANK,
        name: `${pick(NEEDS)} n° ${index + 1}`,
        partnerId: isKnown ? pick(customers).id : 0,
        contactName: isKnown ? "" : `${pick(FIRST_NAMES)} ${pick(LAST_NAMES)}`,
        phone: isKnown ? "" : phone(),
        expectedRevenue: price(50, 4000),
        probability: stageId === STAGES.length ? 100 : stageId * 20,
        priority: int(0, 3),
        stageId,
        isLost,
        lostReason: isLost ? "Trop cher" : null,
        deadline: chance(0.5) ? day(-5, 40) : null,
        tagIds: chance(0.3) ? [int(1, 3)] : [],
        userId: int(1, 2),
        createdAt: day(-60, -1),
      });
      if (chance(0.4) && !isLost)
        activities(space).add({
          kind: "lead",
          recordId: id,
          typeId: int(1, 4),
          deadline: day(-3, 12),
          summary: chance(0.5) ? "Rappeler pour le devis" : "",
          note: "",
          login: pick(space.employees.slice(1, 3)).login,
        });
    });
  },
};
