// The payments of a space's customers, as its list shows them.
import type { PaymentItem } from "../../src/contract/facturation";
import { type ListRules, latest } from "../lists";
import { moneyIn } from "../money";
import type { Space } from "../people";
import { contacts } from "./contacts";
import { invoices, summary } from "./invoices";
import { isMatched, journals, type Payment } from "./payments";

const partnerOf = (space: Space, { partnerId }: Payment) => {
  const partner = contacts(space).find(partnerId);
  return partner ? { id: partner.id, name: partner.name } : null;
};

export const paymentList = (space: Space): ListRules<Payment> => ({
  search: (payment) => [partnerOf(space, payment)?.name, payment.number, payment.memo],
  filters: { posted: ({ state }) => state === "posted", draft: ({ state }) => state === "draft" },
  sorts: {
    date_desc: latest(({ date, id }) => `${date} ${String(id).padStart(9, "0")}`),
    amount_desc: latest(({ amount }) => amount),
  },
});

export const paymentItem =
  (space: Space) =>
  (payment: Payment): PaymentItem => {
    const { id, number, date, journalId, memo, amount, state } = payment;
    const { name, method = null, currency } = journals(space).get(journalId);
    const settled = invoices(space).where((invoice) => invoice.settled.some(({ paymentId }) => paymentId === id));
    return {
      id,
      reference: number,
      date,
      partner: partnerOf(space, payment),
      journal: name,
      method,
      memo: memo || null,
      amount: moneyIn(space, amount, currency),
      state,
      matched: isMatched(space, payment),
      invoices: settled
        .map((invoice) => summary(space, invoice))
        .map(({ id, reference, status }) => ({ id, reference, status })),
    };
  };
