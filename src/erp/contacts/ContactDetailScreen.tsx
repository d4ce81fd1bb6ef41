import Building2 from "lucide-react-native/icons/building-2";
import FilePlus2 from "lucide-react-native/icons/file-plus-corner";
import Globe from "lucide-react-native/icons/globe";
import IdCard from "lucide-react-native/icons/id-card";
import Mail from "lucide-react-native/icons/mail";
import MapPin from "lucide-react-native/icons/map-pin";
import MessageSquare from "lucide-react-native/icons/message-square";
import Pencil from "lucide-react-native/icons/pencil";
import Phone from "lucide-react-native/icons/phone";
import Smartphone from "lucide-react-native/icons/smartphone";
import Tag from "lucide-react-native/icons/tag";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { ContactDetail } from "@/contract/contacts";
import {
  Facts,
  openOutside,
  openRecord,
  openScreen,
  type RecordAction,
  RecordLinks,
  RecordScreen,
  RowGroup,
  StateScreen,
  useErpContext,
  useRights,
} from "@/erp/framework";
import { Avatar } from "@/ui/Avatar";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { QuickAction, QuickActions } from "@/ui/QuickActions";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useContact, useContactRole } from "./data";

export function ContactDetailScreen() {
  const t = useTranslations("erp.contacts.detail");
  const role = useContactRole();
  const record = useContact();
  const { space, data: contact } = record;
  const rights = useRights(space, "contacts").data;
  const sales = useRights(space, "ventes").data;
  const apps = useErpContext(space).data?.apps;
  if (!contact) return <StateScreen record={record} label={t("label")} />;

  const { id, parent, phoneFixed, mobile, email, website } = contact;
  const number = mobile || phoneFixed;
  const maySell = apps?.includes("ventes") && sales?.create;
  const mayEdit = rights?.write && !contact.isCompanyOfSpace && !record.pending;
  const actions: RecordAction[] = [
    {
      key: "quote",
      label: t("newQuotation"),
      icon: FilePlus2,
      tone: "primary",
      hidden: !maySell,
      onPress: () => openScreen(`/erp/${space}/ventes/nouveau?partner=${id}`),
    },
    {
      key: "edit",
      label: t("edit"),
      icon: Pencil,
      hidden: !mayEdit,
      onPress: () => openRecord(space, "contact", id, "modifier"),
    },
  ];
  return (
    <RecordScreen
      record={record}
      title={contact.name}
      eyebrow={role(contact)}
      head={<Identity contact={contact} />}
      actions={actions}
    >
      {contact.isCompanyOfSpace && (
        <ListGroup>
          <ListRow
            icon={Building2}
            title={t("spaceCompanyTitle")}
            titleLines={2}
            subtitle={t("spaceCompanyBody")}
            subtitleLines={0}
          />
        </ListGroup>
      )}
      <QuickActions>
        <QuickAction
          icon={Phone}
          label={t(number ? "call" : "noPhone")}
          primary={!!number}
          disabled={!number}
          onPress={() => openOutside("tel", number)}
        />
        <QuickAction
          icon={MessageSquare}
          label={t("sms")}
          disabled={!number}
          onPress={() => openOutside("sms", number)}
        />
        <QuickAction
          icon={Mail}
          label={t(email ? "email" : "noEmail")}
          disabled={!email}
          onPress={() => openOutside("mailto", email)}
        />
      </QuickActions>
      <Facts
        title={t("coordinates")}
        none={{ icon: MapPin, label: t("noCoordinates") }}
        rows={[
          {
            icon: Phone,
            label: t("phone"),
            value: phoneFixed,
            mono: true,
            onPress: () => openOutside("tel", phoneFixed),
          },
          {
            icon: Smartphone,
            label: t("mobile"),
            value: mobile,
            mono: true,
            onPress: () => openOutside("tel", mobile),
          },
          { icon: Mail, label: t("emailLabel"), value: email, onPress: () => openOutside("mailto", email) },
          { icon: MapPin, label: t("address"), value: addressOf(contact) },
          { icon: IdCard, label: t("vat"), value: contact.vat, mono: true },
          { icon: Globe, label: t("website"), value: website, onPress: () => openOutside("web", website) },
          {
            icon: Building2,
            label: t("company"),
            value: parent?.name,
            onPress: () => parent && openRecord(space, "contact", parent.id),
          },
          { icon: Tag, label: t("tags"), value: contact.tags?.map((tag) => tag.name).join(", ") },
        ]}
      />
      <RowGroup title={t("people")}>
        {contact.people.map((person) => (
          <ListRow
            key={person.id}
            avatar={person.name}
            title={person.name}
            subtitle={person.email || person.city}
            meta={person.phone}
            onPress={() => openRecord(space, "contact", person.id)}
          />
        ))}
      </RowGroup>
      <RecordLinks
        links={contact.links}
        targets={{
          orders: { to: "order", label: (count) => t("orders", { count }) },
          invoices: { to: "invoice", label: (count) => t("invoices", { count }) },
          purchases: { to: "purchase", label: (count) => t("purchases", { count }) },
          leads: { to: "lead", label: (count) => t("opportunities", { count }) },
        }}
      />
    </RecordScreen>
  );
}

function Identity({ contact }: { contact: ContactDetail }) {
  const { name, isCompany, jobTitle, parent, city } = contact;
  return (
    <View style={styles.identity}>
      <Avatar name={name} size={56} square={isCompany} />
      <View style={styles.texts}>
        {jobTitle && <T variant="small">{jobTitle}</T>}
        {parent && (
          <T variant="smallStrong" color={colors.primary}>
            {parent.name}
          </T>
        )}
        {city && (
          <T variant="small" color={colors.inkSoft}>
            {city}
          </T>
        )}
      </View>
    </View>
  );
}

const joined = (glue: string, ...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(glue);

export const addressOf = ({ street, street2, zip, city, province, country }: ContactDetail): string =>
  joined(", ", street, street2, joined(" ", zip, city), province?.name, country?.name);

const styles = StyleSheet.create({
  identity: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  texts: { flex: 1, gap: 2 },
});
