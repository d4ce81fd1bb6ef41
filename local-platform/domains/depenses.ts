// What employees spent, in reports that their manager decides on.
import { z } from "zod";
import {
  EXPENSE_RECEIPT_FIELD,
  EXPENSE_REPORT_RESETTABLE,
  type Expense,
  type ExpenseApprovals,
  type ExpenseCategory,
  type ExpenseReport,
  type ExpenseReportState,
  type ExpenseReportSummary,
  type ExpenseState,
  type ExpenseSummary,
  expenseInputSchema,
  expenseListQuerySchema,
  expenseRefuseInputSchema,
  expenseSubmitInputSchema,
  expenseUpdateSchema,
} from "../../src/contract/depenses";
import { erpListQuerySchema, type Money } from "../../src/contract/fields";
import { attachments, tellsOf } from "../chatter";
import { day } from "../clock";
import type { Domain } from "../domain";
import { latest, pageOf } from "../lists";
import { cents, converted, moneyIn, sum } from "../money";
import type { Space } from "../people";
import { records, verb } from "../records";
import { denied, notFound, refuse } from "../refusals";
import { FileAnswer, get, post, type SpaceCall } from "../routes";
import { type Row, table } from "../store";
import { isExpense, products } from "./products";

type Spent = Row & {
  name: string;
  categoryId: number;
  amount: number;
  quantity: number;
  currency: string;
  date: string;
  paidBy: "employee" | "company";
  description: string;
  login: string;
  reportId: number | null;
};
type Report = Row & {
  name: string;
  state: ExpenseReportState;
  login: string;
  decidedBy: string | null;
};
const expenses = table<Spent>("expense");
const reports = table<Report>("expense-report");
const tell = tellsOf("expense-report");
const refusal = (reason: string) => `Frais refusés : ${reason}`;

type Kind = Pick<ExpenseCategory, "unitCost" | "uom" | "description">;
/** What is known of a category besides its product. */
const KINDS: Record<string, Kind> = {
  "Taxi et transport": { unitCost: null, uom: null, description: "Course de moto, taxi ou bus." },
  Repas: { unitCost: null, uom: null, description: null },
  Carburant: { unitCost: null, uom: null, description: null },
  Kilomètres: { unitCost: 0.4, uom: "km", description: null },
};
const categoriesOf = (space: Space): ExpenseCategory[] =>
  products(space)
    .where((product) => isExpense(product) && product.name in KINDS)
    .map(({ id, name }) => ({ id, name, ...KINDS[name]! }));
const categoryOf = (space: Space, { categoryId }: Spent) => categoriesOf(space).find(({ id }) => id === categoryId);

const STATES: Record<ExpenseReportState, ExpenseState> = {
  draft: "reported",
  submit: "submitted",
  approve: "approved",
  post: "approved",
  done: "done",
  cancel: "refused",
};
const stateOf = (space: Space, { reportId }: Spent): ExpenseState =>
  reportId ? STATES[reports(space).get(reportId).state] : "draft";
const isOpen = (space: Space, expense: Spent) => ["draft", "reported"].includes(stateOf(space, expense));

const nameOf = (space: Space, login: string) => space.employees.find((one) => one.login === login)?.name ?? login;
const priceOf = (space: Space, expense: Spent) => {
  const unitCost = categoryOf(space, expense)?.unitCost;
  return unitCost ? cents(unitCost * expense.quantity) : expense.amount;
};
const inCompany = (space: Space, expense: Spent): Money =>
  moneyIn(space, cents(converted(space, priceOf(space, expense), expense.currency, space.currency)));
/** What was spent and not refused, in the space's currency, by category. */
export const spending = (space: Space) =>
  expenses(space)
    .where((row) => stateOf(space, row) !== "refused")
    .map((row) => ({ date: row.date, value: inCompany(space, row).amount, name: categoryOf(space, row)?.name ?? "" }));
const receiptsOf = (space: Space, { id }: Spent) =>
  attachments(space).where(({ kind, recordId }) => kind === "expense" && recordId === id);

function summary(space: Space, expense: Spent): ExpenseSummary {
  const { id, name, date, currency, paidBy, login, reportId } = expense;
  const category = categoryOf(space, expense);
  return {
    id,
    name,
    state: stateOf(space, expense),
    date,
    category: category ? { id: category.id, name: category.name } : null,
    amount: moneyIn(space, priceOf(space, expense), currency),
    ...(currency !== space.currency && { companyAmount: inCompany(space, expense) }),
    receipts: receiptsOf(space, expense).length,
    employee: { name: nameOf(space, login) },
    paidBy,
    report: reportId ? { name: reports(space).get(reportId).name } : null,
  };
}

/** A new receipt takes the place of the former ones. */
function keepReceipt({ space, files }: SpaceCall, { id }: Spent) {
  const receipt = files[EXPENSE_RECEIPT_FIELD];
  if (!receipt) return;
  for (const former of attachments(space).where(({ kind, recordId }) => kind === "expense" && recordId === id))
    attachments(space).change(former, { recordId: 0 });
  attachments(space).add({ kind: "expense", recordId: id, ...receipt });
}

const expense = records({
  path: "depenses/expenses",
  table: expenses,
  query: expenseListQuerySchema,
  label: ({ name }) => name,
  state: (row, space) => stateOf(space, row),
  chatter: "expense",
  list: {
    rows: (_, { space, user }) =>
      expenses(space)
        .where(({ login }) => login === user.login)
        .map((row) => summary(space, row)),
    search: ({ name }) => [name],
    filters: {
      to_submit: ({ state }) => state === "draft" || state === "reported",
      submitted: ({ state }) => state !== "draft" && state !== "reported",
    },
    sorts: { date_desc: latest(({ date, id }) => `${date} ${String(id).padStart(6, "0")}`) },
    item: (row: ExpenseSummary) => row,
  },
  detail(row, { space, user }): Omit<Expense, "id" | "writeDate" | "links"> {
    const category = categoryOf(space, row);
    return {
      ...summary(space, row),
      quantity: category?.unitCost ? row.quantity : 1,
      uom: category?.uom ?? null,
      unitAmount: category?.unitCost ?? row.amount,
      description: row.description || null,
      editable: row.login === user.login && isOpen(space, row),
      receiptList: receiptsOf(space, row).map(({ id, type, name }) => ({ id, mimeType: type, name })),
    };
  },
  create: {
    schema: expenseInputSchema,
    run(body, call) {
      const { space, user } = call;
      const made = expenses(space).add({
        ...body,
        description: body.description ?? "",
        login: user.login,
        reportId: null,
      });
      keepReceipt(call, made);
      return made;
    },
  },
  update: {
    schema: expenseUpdateSchema,
    right: null,
    run(row, body, call) {
      if (row.login !== call.user.login) denied();
      if (!isOpen(call.space, row)) refuse("expense_already_submitted");
      expenses(call.space).change(row, body);
      keepReceipt(call, row);
    },
  },
});

const linesOf = (space: Space, { id }: Report) => expenses(space).where(({ reportId }) => reportId === id);
function reportSummary(space: Space, report: Report): ExpenseReportSummary {
  const lines = linesOf(space, report);
  const total = moneyIn(
    space,
    sum(lines, (line) => inCompany(space, line).amount),
  );
  const { id, name, state, login } = report;
  return { id, name, state, employee: { name: nameOf(space, login) }, expenseCount: lines.length, total };
}
const mayDecide = ({ user }: SpaceCall, { login }: Report) => !!user.isManager && login !== user.login;
/** The reports that wait for the person's word. */
export const reportsToDecide = (call: SpaceCall) =>
  reports(call.space).where((row) => row.state === "submit" && mayDecide(call, row));

const report = records({
  path: "depenses/reports",
  table: reports,
  query: erpListQuerySchema,
  label: ({ name }) => name,
  state: ({ state }) => state,
  chatter: "expense-report",
  list: { search: ({ name }) => [name], item: (row, { space }) => reportSummary(space, row) },
  detail(row, call): Omit<ExpenseReport, "id" | "links"> {
    const { space, user } = call;
    const { state, login, decidedBy } = row;
    const lines = linesOf(space, row).map((line) => summary(space, line));
    const isOwn = login === user.login;
    const canApprove = state === "submit" && mayDecide(call, row);
    return {
      ...reportSummary(space, row),
      date:
        lines
          .map(({ date }) => date)
          .sort()
          .at(-1) ?? null,
      approvedBy: decidedBy,
      canApprove,
      cannotApproveReason: !canApprove && isOwn ? "Votre responsable décide de vos propres frais." : null,
      canSubmit: isOwn && state === "draft",
      canReset: (isOwn || mayDecide(call, row)) && EXPENSE_REPORT_RESETTABLE.includes(state),
      expenses: lines,
    };
  },
  verbs: {
    approve: verb(null, null, (row: Report, _, call) => {
      if (!mayDecide(call, row)) denied();
      if (row.state !== "submit") refuse("erp_record_changed");
      reports(call.space).change(row, { state: "approve", decidedBy: call.user.name });
    }),
    refuse: verb(null, expenseRefuseInputSchema, (row: Report, { reason }, call) => {
      if (!mayDecide(call, row)) denied();
      if (row.state !== "submit") refuse("erp_record_changed");
      reports(call.space).change(row, { state: "cancel", decidedBy: call.user.name });
      tell(call, row, refusal(reason));
    }),
    draft: verb(null, null, (row: Report, _, call) => {
      const { space, user } = call;
      if (row.login !== user.login && !mayDecide(call, row)) denied();
      if (!EXPENSE_REPORT_RESETTABLE.includes(row.state)) refuse("erp_record_changed");
      reports(space).change(row, { state: "draft", decidedBy: null });
    }),
  },
});

const receiptQuery = z.object({ v: z.string().optional() }); // which one it is, for the phone's own store of pictures

const reportName = (space: Space, login: string) => `Frais ${nameOf(space, login)} ${day().slice(0, 7)}`;

export const depensesDomain: Domain = {
  slug: "depenses",
  app: "depenses",
  records: [expense, report],
  links: [
    {
      from: expense.path,
      key: "report",
      to: report,
      rows: (id, space) => reports(space).where((one) => one.id === expenses(space).get(id).reportId),
    },
    { from: report.path, key: "expenses", to: expense, rows: (id, space) => linesOf(space, reports(space).get(id)) },
  ],
  routes: [
    get("depenses/categories", null, (_, { space }) => categoriesOf(space)),
    get("depenses/approvals", erpListQuerySchema, (query, call): ExpenseApprovals => {
      const { items, total } = pageOf(reportsToDecide(call), query, { search: ({ name }) => [name] }, (row) =>
        reportSummary(call.space, row),
      );
      return { items, total };
    }),
    get("depenses/expenses/:id/receipt", receiptQuery, (_, { space, params }) => {
      const receipt = receiptsOf(space, expenses(space).get(Number(params.id)))[0] ?? notFound();
      return new FileAnswer(receipt.bytes, receipt.type);
    }),
    post("depenses/expenses/submit", expenseSubmitInputSchema, ({ ids }, { space, user }) => {
      const chosen = ids.map((id) => expenses(space).get(id));
      if (chosen.some((row) => row.login !== user.login)) denied();
      if (!chosen.every((row) => isOpen(space, row))) refuse("expense_already_submitted");
      const known = reports(space).find(chosen.find(({ reportId }) => reportId)?.reportId);
      const name = reportName(space, user.login);
      const { id } = known ?? reports(space).add({ name, state: "draft", login: user.login, decidedBy: null });
      for (const row of chosen) expenses(space).change(row, { reportId: id });
      reports(space).change(reports(space).get(id), { state: "submit" });
    }),
  ],
  sample(space, { times, int, pick, chance, price, day }) {
    const { id: _, writeDate, ...any } = products(space).all()[0]!;
    const isNothing = { saleOk: false, purchaseOk: false, stockable: false, availableInPos: false };
    for (const name of Object.keys(KINDS))
      products(space).add({ ...any, ...isNothing, name, code: "", barcode: "", price: 0, cost: 0, taxIds: [] });
    const people = space.employees.slice(0, 2).map(({ login }) => login);
    const states = ["submit", "approve", "done", "cancel", "submit"] as const;
    const made = states.map((state, index) => {
      const login = people[(index + 1) % 2]!;
      const manager = space.employees[0]!;
      const decidedBy = state === "submit" ? null : manager.name;
      const name = `${reportName(space, login)}-${index + 1}`;
      const added = reports(space).add({ name, state, login, decidedBy });
      if (state === "cancel") tell({ space, user: manager }, added, refusal("reçu illisible"));
      return added;
    });
    times(40, (index) => {
      const { id, name, unitCost } = pick(categoriesOf(space));
      const inFrancs = !unitCost && chance(0.5);
      const report = index < 24 ? pick(made) : null;
      expenses(space).add({
        name: `${name} ${pick(["vers le marché", "chez le grossiste", "livraison", "mission à Uvira"])}`,
        categoryId: id,
        amount: inFrancs ? int(2, 60) * 1000 : price(1, 40),
        quantity: int(1, 30),
        currency: inFrancs ? "CDF" : "USD",
        date: day(-40, 0),
        paidBy: chance(0.8) ? "employee" : "company",
        description: chance(0.3) ? "Aller-retour avec les cartons" : "",
        login: report?.login ?? pick(people),
        reportId: report?.id ?? null,
      });
    });
  },
};
