import Building2 from "lucide-react-native/icons/building-2";
import { useTranslations } from "use-intl";
import { type ContactDetail, contactCreateSchema, contactUpdateSchema } from "@/contract/contacts";
import { type Form, FormChoice, FormRelation, FormScreen, FormSection, FormText } from "@/erp/framework";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { type ContactFormValues, contactBody, contactValuesOf, hasOwnAddress } from "./contactValues";
import { useContact } from "./data";

/** Creates and edits: the address of a new contact has no id. */
export function ContactEdit() {
  const t = useTranslations("erp.contacts.form");
  const made = useTranslations("erp.contacts.new");
  const detail = useTranslations("erp.contacts.detail");
  const record = useContact();
  const isNew = !record.id;
  const stored = record.data?.name ?? "";
  const spaceCompany = { icon: Building2, title: detail("spaceCompanyTitle"), body: detail("spaceCompanyBody") };
  return (
    <FormScreen<ContactFormValues, ContactDetail>
      record={record}
      texts="erp.contacts.form"
      eyebrow={stored}
      title={isNew ? made("title") : t("editTitle")}
      saveLabel={isNew ? made("save") : undefined}
      right={isNew ? "create" : "write"}
      awaitsRight
      denied={isNew ? {} : { title: t("noRight") }}
      closed={(contact, { denied }) => (contact.isCompanyOfSpace ? spaceCompany : denied)}
      schema={isNew ? contactCreateSchema : contactUpdateSchema}
      initial={contactValuesOf}
      body={contactBody}
      label={({ name }) =>
        isNew ? made("queueLabel", { name: name.trim() }) : t("queueEdit", { name: name.trim() || stored })
      }
      savedMessage={({ name }) => (isNew ? made("saved", { name }) : t("saved", { name }))}
    >
      {(form, values) => (
        <>
          {isNew && <Kind form={form} />}
          <FormText
            form={form}
            name="name"
            kind="words"
            required
            placeholder={t(values.isCompany ? "namePlaceholderCompany" : "namePlaceholderPerson")}
          />
          {!values.isCompany && (
            <>
              <FormRelation form={form} name="parentId" text="parent" kind="partner" filter="company" preload />
              <FormText form={form} name="jobTitle" />
            </>
          )}
          <FormSection title={t("coordinates")}>
            <FormText form={form} name="phone" placeholder="+243 990 000 000" />
            <FormText form={form} name="mobile" placeholder="+243 990 000 000" />
            <FormText form={form} name="email" />
            <FormText form={form} name="website" />
          </FormSection>
          <FormSection title={t("address")}>
            {hasOwnAddress(values) ? (
              <Address form={form} />
            ) : (
              <T variant="small" color={colors.inkSoft}>
                {t("companyAddress")}
              </T>
            )}
          </FormSection>
          <FormRelation form={form} name="categoryIds" text="tags" kind="partner-category" multiple create />
        </>
      )}
    </FormScreen>
  );
}
export { ContactEdit as ContactNew };

function Kind({ form }: { form: Form<ContactFormValues> }) {
  const t = useTranslations("erp.contacts.form");
  return (
    <>
      <FormChoice
        form={form}
        name="isCompany"
        text="kind"
        chips
        options={[
          { value: true, label: t("company") },
          { value: false, label: t("person") },
        ]}
      />
      <FormChoice
        form={form}
        name="supplier"
        text="role"
        chips
        options={[
          { value: false, label: t("customer") },
          { value: true, label: t("supplier") },
        ]}
      />
    </>
  );
}

function Address({ form }: { form: Form<ContactFormValues> }) {
  const { countryId } = form.values;
  return (
    <>
      <FormText form={form} name="street" />
      <FormText form={form} name="street2" />
      <FormText form={form} name="city" kind="words" />
      <FormText form={form} name="zip" kind="code" />
      <FormRelation
        form={form}
        name="countryId"
        text="country"
        kind="country"
        preload
        onChange={(country) => {
          if (country?.id !== countryId?.id) form.set("stateId", null); // a province belongs to its country
        }}
      />
      <FormRelation
        form={form}
        name="stateId"
        text="province"
        hint={countryId ? "" : undefined}
        kind="country-state"
        parent={countryId?.id ?? 0}
        preload
      />
      <FormText form={form} name="vat" kind="code" />
    </>
  );
}
