import type { Money } from "../../src/contract/fields";
import { slip } from "../lines";
import type { Space } from "../people";
import { invoices, summary } from "./invoices";

const TITLES = {
  customer: { invoice: "Facture", refund: "Avoir" },
  vendor: { invoice: "Facture fournisseur", refund: "Avoir fournisseur" },
};
const written = ({ amount, currency }: Money) => amount.toLocaleString("fr-CD", { style: "currency", currency });
const dayOf = (date: string | null) => date?.split("-").reverse().join("/") ?? "-";

/** What is printed of an invoice, line by line. */
export function invoicePdf(id: number, space: Space): string[] {
  const invoice = invoices(space).get(id);
  const { reference, partner, kind, side, invoiceDate, dueDate, residual } = summary(space, invoice);
  const { lines, untaxed, taxes, total } = slip(space, invoice.lines, invoice.currency);
  return [
    `${TITLES[side][kind]} ${reference ?? "(brouillon)"}`,
    `${space.companyName}     ${side === "customer" ? "Client" : "Fournisseur"} : ${partner.name}`,
    `Émise le ${dayOf(invoiceDate)}     Échéance ${dayOf(dueDate)}`,
    "",
    ...lines.map(({ kind, label, quantity, subtotal }) =>
      kind === "product" ? `${label}  × ${quantity}  ${written(subtotal)}` : label,
    ),
    "",
    `Sous-total ${written(untaxed)}`,
    ...taxes.map(({ label, amount }) => `${label} ${written(amount)}`),
    `Total ${written(total)}`,
    `Reste à payer ${written(residual)}`,
  ];
}
