/*
 * Converts an opportunity into form values and back into a request body. An edit sends only the
 * differences from a baseline; a new one sends what was filled in.
 */
import type { CrmLead } from "@/contract/crm";
import { changed, filled, option, options, textsOf } from "@/erp/framework";

export type LeadFormValues = ReturnType<typeof leadValuesOf>;
export const leadValuesOf = (lead?: CrmLead) => ({
  ...textsOf(lead, "name", "contactName", "email", "phone", "description"),
  partnerId: option(lead?.partner),
  expectedRevenue: lead?.expectedRevenue.amount ?? null,
  probability: lead?.probability ?? null,
  priority: lead?.priority ?? 0,
  stageId: null as number | null, // of a new one
  deadline: lead?.deadline ?? null,
  tagIds: options(lead?.tags),
  userId: option(lead?.user),
  teamId: option(lead?.team),
});

/** A customer's e-mail and phone are those of its record: they are corrected there. */
export function leadBody(values: LeadFormValues, baseline?: LeadFormValues) {
  // Both sides are cleared before they are compared. A revenue that was null and stays null is
  // then 0 against 0 and counts as unchanged; clearing only the new values would send a 0 nobody
  // entered.
  const { email, phone, ...rest } = baseline ? changed(cleared(values), cleared(baseline)) : created(values);
  // Tests the form values and not the body, because an unchanged customer is absent from the
  // differences.
  return values.partnerId ? rest : { ...rest, email, phone };
}

/** An emptied figure is 0. */
const cleared = (values: LeadFormValues) => ({
  ...values,
  expectedRevenue: values.expectedRevenue ?? 0,
  probability: values.probability ?? 0,
});

function created(values: LeadFormValues): ReturnType<typeof changed<LeadFormValues>> {
  // Priority starts at 0 rather than null, so it needs its own test here to count as not filled
  // in.
  const { priority, ...body } = filled(values) as ReturnType<typeof changed<LeadFormValues>>;
  return priority ? { ...body, priority } : body;
}
