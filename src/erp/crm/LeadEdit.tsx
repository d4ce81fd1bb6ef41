/*
 * Renders one form for both creating and editing an opportunity. LeadEdit decides between the two
 * by the record's id and chooses the right, schema and texts to match. FormScreen takes its
 * starting values from leadValuesOf and its request body from leadBody, while LeadFields draws the
 * inputs. The pipeline is read only for a new opportunity, to offer its stages and currency.
 */
import { useQuery } from "@tanstack/react-query";
import { useTranslations } from "use-intl";
import { type CrmLead, crmLeadCreateSchema, crmLeadUpdateSchema } from "@/contract/crm";
import {
  type Form,
  FormChoice,
  FormDate,
  FormMoney,
  FormNumber,
  FormRelation,
  FormScreen,
  FormSection,
  FormText,
  useErpContext,
} from "@/erp/framework";
import { StarsField } from "@/ui/Stars";
import { pipeline, useLead } from "./data";
import { type LeadFormValues, leadBody, leadValuesOf } from "./leadValues";

/**
 * Five minutes. It is passed to pipeline as the freshness of the stages, which the board itself
 * leaves at the default.
 */
const STAGES_FRESH = 300_000; // milliseconds

/** Creates and edits: the address of a new opportunity has no id. */
export function LeadEdit() {
  const t = useTranslations("erp.crm.form");
  const made = useTranslations("erp.crm.new");
  const record = useLead();
  // The right, the schema and the texts hang on this one test and must change together: creating
  // needs the create right, editing the write right.
  const isNew = !record.id;
  // Stands in for the name in the queue label when the field has been emptied: a typed name of
  // spaces trims to "" and the stored one is used.
  const stored = record.data?.name ?? "";
  return (
    <FormScreen<LeadFormValues, CrmLead>
      record={record}
      texts="erp.crm.form"
      eyebrow={isNew ? undefined : stored || t("eyebrow")}
      title={isNew ? made("title") : t("editTitle")}
      right={isNew ? "create" : "write"}
      awaitsRight
      denied={isNew ? {} : { title: t("noRight") }}
      schema={isNew ? crmLeadCreateSchema : crmLeadUpdateSchema}
      initial={leadValuesOf}
      body={leadBody}
      label={({ name }) =>
        isNew ? made("queueLabel", { name: name.trim() }) : t("queueEdit", { name: name.trim() || stored })
      }
      errorText={(path) => (path === "name" ? t("needName") : path === "email" ? t("badEmail") : undefined)}
      savedMessage={({ name }) => (isNew ? made("saved", { name }) : t("saved", { name }))}
    >
      {(form) => <LeadFields form={form} space={record.space} lead={record.data} />}
    </FormScreen>
  );
}
/**
 * Both names lead to the same component, which tells the cases apart by the id.
 */
export { LeadEdit as LeadNew };

/**
 * A missing lead means a new opportunity: the stage can be chosen, while probability and the
 * follow-up section are held back until it exists. Only a new deadline must be today or later,
 * since a stored one may already have passed.
 */
function LeadFields({ form, space, lead }: { form: Form<LeadFormValues>; space: string; lead?: CrmLead }) {
  const t = useTranslations("erp.crm.form");
  const company = useErpContext(space).data?.company;
  // With an empty search and mine set to false, this builds the same key as the unfiltered board,
  // so a board already read can serve the form.
  const board = useQuery({ ...pipeline(space, "", false, STAGES_FRESH), enabled: !lead }).data;
  // Won stages are not offered for a new opportunity. filter returns a new array, so the in-place
  // sort leaves the cached board untouched. Sequences 20, 10 and a won 30 come out as 10, 20.
  const stages = (board?.stages ?? []).filter(({ isWon }) => !isWon).sort((a, b) => a.sequence - b.sequence);
  // Once a customer is chosen, the e-mail and phone fields disappear, in step with leadBody, which
  // then leaves both out of the body.
  const { partnerId, priority } = form.values;
  // The currency is the opportunity's own when editing. A new one takes the board's, then the
  // company's, and US dollars if neither is loaded.
  return (
    <>
      <FormText form={form} name="name" required />
      <FormSection title={t("client")}>
        <FormRelation
          form={form}
          name="partnerId"
          text="customer"
          hint={partnerId ? undefined : ""}
          kind="partner"
          filter="customer"
          preload
        />
        <FormText form={form} name="contactName" kind="words" />
        {!partnerId && <FormText form={form} name="email" />}
        {!partnerId && <FormText form={form} name="phone" />}
      </FormSection>
      <FormSection title={t("deal")}>
        <FormMoney
          form={form}
          name="expectedRevenue"
          text="revenue"
          currency={lead?.expectedRevenue.currency ?? board?.currency ?? company?.currency ?? "USD"}
          cdfRate={company?.cdfRate}
        />
        {lead && <FormNumber form={form} name="probability" max={100} step={5} unit={t("probabilityUnit")} />}
        <FormDate form={form} name="deadline" min={lead ? undefined : "today"} />
        <StarsField
          label={t("priority")}
          hint={t("priorityHint")}
          optional
          value={priority}
          onChange={(value) => form.set("priority", value)}
          starLabel={(count) => t("priorityStar", { count })}
        />
        {!lead && stages.length > 0 && (
          <FormChoice
            form={form}
            name="stageId"
            text="stage"
            options={stages.map(({ id, name }) => ({ value: id as number | null, label: name }))}
          />
        )}
      </FormSection>
      {lead && (
        <FormSection title={t("follow")}>
          <FormRelation form={form} name="userId" text="salesperson" kind="user" preload />
          <FormRelation form={form} name="teamId" text="team" kind="crm-team" preload />
          <FormRelation form={form} name="tagIds" text="tags" kind="crm-tag" multiple create />
          <FormText form={form} name="description" kind="long" />
        </FormSection>
      )}
    </>
  );
}
