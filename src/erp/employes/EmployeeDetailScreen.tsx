import Briefcase from "lucide-react-native/icons/briefcase";
import Building2 from "lucide-react-native/icons/building-2";
import LogOut from "lucide-react-native/icons/log-out";
import Mail from "lucide-react-native/icons/mail";
import MapPin from "lucide-react-native/icons/map-pin";
import MessageSquare from "lucide-react-native/icons/message-square";
import Pencil from "lucide-react-native/icons/pencil";
import Phone from "lucide-react-native/icons/phone";
import Smartphone from "lucide-react-native/icons/smartphone";
import Tag from "lucide-react-native/icons/tag";
import UserRound from "lucide-react-native/icons/user-round";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { EmployeeRecord } from "@/contract/employes";
import type { Named } from "@/contract/fields";
import {
  Facts,
  openOutside,
  openRecord,
  QueryState,
  type RecordAction,
  RecordScreen,
  RowGroup,
  StateScreen,
  useSheet,
} from "@/erp/framework";
import { Avatar } from "@/ui/Avatar";
import { ListRow } from "@/ui/ListRow";
import { QuickAction, QuickActions } from "@/ui/QuickActions";
import { TITLE_FONT_SCALE } from "@/ui/ScreenTitle";
import { StatusPill } from "@/ui/StatusPill";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { DepartureSheet } from "./DepartureSheet";
import { useEmployee, useEmployeePhoto } from "./data";
import { Payroll } from "./Payroll";

export function EmployeeDetailScreen() {
  const t = useTranslations("erp.employes");
  const record = useEmployee();
  const leaving = useSheet();
  const { space, id, data: person, query, pending } = record;
  if (!person) return <StateScreen record={record} label={t("detail.label")} rows={5} />;

  const whole = query.data; // a row of the directory may stand in for it
  const mayEdit = !!whole?.canEdit && !pending;
  const actions: RecordAction[] = [
    {
      key: "edit",
      label: t("detail.edit"),
      icon: Pencil,
      tone: "primary",
      hidden: !mayEdit,
      onPress: () => openRecord(space, "employee", id, "modifier"),
    },
    {
      key: "departure",
      label: t("departure.action"),
      icon: LogOut,
      tone: "danger",
      network: "required",
      hidden: !mayEdit,
      onPress: leaving.open,
    },
  ];
  return (
    <RecordScreen
      record={record}
      label={t("detail.label")}
      actions={actions}
      chatter={false}
      head={<Identity space={space} person={person} />}
    >
      <Reach person={person} />
      {whole ? (
        <>
          <Coordinates person={whole} />
          <Organisation space={space} person={whole} />
          <RowGroup title={t("detail.team", { count: whole.reports.length })}>
            {whole.reports.map((one) => (
              <ListRow
                key={one.id}
                avatar={one.name}
                title={one.name}
                onPress={() => openRecord(space, "employee", one.id)}
              />
            ))}
          </RowGroup>
          {whole.payroll && <Payroll name={whole.name} contract={whole.payroll.contract} />}
          {/* An open one stays to tell, although the record shows as archived already. */}
          {(whole.canEdit || leaving.visible) && <DepartureSheet sheet={leaving} record={record} name={whole.name} />}
        </>
      ) : (
        <QueryState query={query} rows={3} avatar={false} />
      )}
    </RecordScreen>
  );
}

function Identity({ space, person }: { space: string; person: EmployeeRecord }) {
  const photoOf = useEmployeePhoto(space);
  const { name, jobTitle, department } = person;
  return (
    <View style={styles.identity}>
      <Avatar name={name} uri={photoOf(person, 256)} size={88} />
      <T variant="display" role="heading" maxFontSizeMultiplier={TITLE_FONT_SCALE} style={styles.centred}>
        {name}
      </T>
      {!!jobTitle && <T color={colors.inkSoft}>{jobTitle}</T>}
      {department && <StatusPill label={department.name} size="sm" dot={false} style={styles.pill} />}
    </View>
  );
}

function Reach({ person }: { person: EmployeeRecord }) {
  const t = useTranslations("erp.employes.detail");
  const { phone, mobilePhone, workEmail } = person;
  return (
    <QuickActions>
      <QuickAction
        icon={Phone}
        label={t(phone ? "call" : "noPhone")}
        primary={!!phone}
        disabled={!phone}
        onPress={() => openOutside("tel", phone)}
      />
      <QuickAction
        icon={MessageSquare}
        label={t("sms")}
        disabled={!mobilePhone}
        onPress={() => openOutside("sms", mobilePhone)}
      />
      <QuickAction
        icon={Mail}
        label={t(workEmail ? "email" : "noEmail")}
        disabled={!workEmail}
        onPress={() => openOutside("mailto", workEmail)}
      />
    </QuickActions>
  );
}

function Coordinates({ person }: { person: EmployeeRecord }) {
  const t = useTranslations("erp.employes.detail");
  const { mobilePhone, workPhone, workEmail, workLocation } = person;
  const isOutOfReach = !mobilePhone && !workPhone && !workEmail; // wherever they work
  return (
    <Facts
      title={t("coordinates")}
      rows={[
        {
          icon: Smartphone,
          label: t("mobile"),
          value: mobilePhone,
          mono: true,
          onPress: () => openOutside("tel", mobilePhone),
        },
        {
          icon: Phone,
          label: t("workPhone"),
          value: workPhone,
          mono: true,
          onPress: () => openOutside("tel", workPhone),
        },
        { icon: Mail, label: t("emailLabel"), value: workEmail, onPress: () => openOutside("mailto", workEmail) },
        { icon: MapPin, label: t("location"), value: workLocation?.name },
        { icon: Phone, label: "", value: isOutOfReach && t("noCoordinates") },
      ]}
    />
  );
}

/** Who is the manager too shows once. */
const coachOf = ({ coach, manager }: EmployeeRecord) => (coach?.id === manager?.id ? null : coach);

function Organisation({ space, person }: { space: string; person: EmployeeRecord }) {
  const t = useTranslations("erp.employes.detail");
  const { department, job, jobTitle, manager, company, tags = [] } = person;
  const open = (one: Named | null) => one && (() => openRecord(space, "employee", one.id));
  const position = job?.name;
  const coach = coachOf(person);
  return (
    <Facts
      title={t("organisation")}
      rows={[
        { icon: Building2, label: t("department"), value: department?.name },
        { icon: Briefcase, label: t("job"), value: position !== jobTitle && position },
        { icon: UserRound, label: t("manager"), value: manager?.name, onPress: open(manager) ?? undefined },
        { icon: UserRound, label: t("coach"), value: coach?.name, onPress: open(coach) ?? undefined },
        { icon: Building2, label: t("company"), value: company },
        { icon: Tag, label: t("tags"), value: tags.map(({ name }) => name).join(", ") },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  identity: { alignItems: "center", gap: spacing.sm },
  centred: { textAlign: "center" },
  pill: { alignSelf: "center" },
});
