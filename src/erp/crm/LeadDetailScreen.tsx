/*
 * Shows one opportunity: its state and stage bar at the head, then its figures, contact facts,
 * linked records and notes. The record from useLead feeds useLeadMoves, which returns the sorted
 * stages, the actions and the functions that change the stage. A tap on the bar moves the
 * opportunity at once, unless the stage is a won one, which is confirmed first. The loss sheet is
 * opened by an action but rendered here, so its state is created here and its open function handed
 * to the hook.
 */
import Mail from "lucide-react-native/icons/mail";
import Phone from "lucide-react-native/icons/phone";
import User from "lucide-react-native/icons/user";
import Users from "lucide-react-native/icons/users";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { CrmLead } from "@/contract/crm";
import { useDates } from "@/core/dates";
import {
  chatterKey,
  Facts,
  openOutside,
  openRecord,
  RecordLinks,
  RecordScreen,
  StateScreen,
  StatusBar,
  useGroupTexts,
  useRights,
  useSheet,
} from "@/erp/framework";
import { useRefetchOnFocus } from "@/offline/reads";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { Kpi } from "@/ui/Kpi";
import { KpiGrid } from "@/ui/KpiGrid";
import { QuickAction, QuickActions } from "@/ui/QuickActions";
import { Section } from "@/ui/Section";
import { StatusPill } from "@/ui/StatusPill";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useLead } from "./data";
import { LostSheet } from "./LostSheet";
import { useLeadMoves } from "./useLeadMoves";

export function LeadDetailScreen() {
  const t = useTranslations("erp.crm.lead");
  const states = useGroupTexts("erp.crm.lead.state");
  const record = useLead();
  const { space, data: lead, pending } = record;
  const rights = useRights(space, "crm").data;
  // Created before useLeadMoves because the hook needs its open function: the lost action calls
  // it, and the sheet at the end of this screen reads the same state.
  const losing = useSheet();
  const moves = useLeadMoves(record, losing.open);
  const winning = useSheet();
  // Covers the chatter as well as the record, since the two are held under separate keys. Like the
  // other hooks it stands above the early return: React needs the same hooks in the same order on
  // each render, whether the lead is loaded or not.
  useRefetchOnFocus(record.key, chatterKey(space, "lead", record.id));
  if (!lead) return <StateScreen record={record} label={t("label")} avatar={false} />;

  const { name, state, stageId, lostReason } = lead;
  // False for an open opportunity, otherwise the translated state. The pill is drawn from this
  // value, so an open one gets none.
  const ended = state !== "open" && states(state);
  // False until the rights are loaded, and false while a change to this record is pending. The
  // read-only notice below tests that rights exist first, so it does not appear during loading.
  const mayMove = !!rights?.write && !pending;
  // The bar hands back the key as a string, so ids are compared as strings. With stageId 3, a tap
  // on "3" does nothing, a tap on "5" calls moveTo, and if stage 5 is a won stage the confirmation
  // opens instead. An unknown key is ignored.
  const select = (key: string) => {
    const stage = moves.stages.find(({ id }) => String(id) === key);
    if (!stage || stage.id === stageId) return;
    if (stage.isWon) winning.open();
    else void moves.moveTo(stage);
  };
  // A lost opportunity has no stage bar, and a null stageId becomes an empty key that matches no
  // stage. Without the right to move, the bar receives no onSelect and only displays. The loss
  // sheet is mounted only for users who may write, and it shares the verbs of useLeadMoves so that
  // both work through one set of running requests.
  return (
    <RecordScreen
      record={record}
      eyebrow={t("label")}
      title={name}
      actions={moves.actions}
      head={
        <>
          {(ended || lostReason) && (
            <View style={styles.pills}>
              {ended && <StatusPill label={ended} tone={state === "won" ? "success" : "neutral"} />}
              {lostReason && <StatusPill label={t("lostReason", { reason: lostReason })} dot={false} />}
            </View>
          )}
          {state !== "lost" && (
            <StatusBar
              steps={moves.stages.map((stage) => ({ key: String(stage.id), label: stage.name }))}
              current={String(stageId ?? "")}
              onSelect={mayMove ? select : undefined}
              disabled={moves.isMoving}
            />
          )}
          {rights && !rights.write && (
            <T variant="caption" color={colors.mutedForeground}>
              {t("readOnly")}
            </T>
          )}
        </>
      }
    >
      <Figures lead={lead} />
      <Contact space={space} lead={lead} />
      <RecordLinks
        links={lead.links}
        targets={{ quotations: { to: "order", label: (count) => t("quotations", { count }) } }}
      />
      <Notes lead={lead} />
      <ConfirmSheet
        visible={winning.visible}
        onClose={winning.onClose}
        title={t("wonTitle")}
        message={t("wonBody", { name })}
        confirmLabel={t("markWon")}
        onConfirm={async () => void (await moves.win())}
      />
      {rights?.write && <LostSheet sheet={losing} record={record} verbs={moves.verbs} />}
    </RecordScreen>
  );
}

/**
 * Shows the expected revenue and the probability, with the deadline as a caption when there is
 * one. If either a phone or an e-mail is known, both buttons appear and the one without a value is
 * disabled, so the pair keeps its layout. With neither, the whole row is left out.
 */
function Figures({ lead }: { lead: CrmLead }) {
  const t = useTranslations("erp.crm");
  const dates = useDates();
  const { format, cdf } = useMoneyFormat();
  const { expectedRevenue: revenue, probability, deadline, phone, email } = lead;
  return (
    <>
      <KpiGrid>
        <Kpi label={t("lead.expected")} value={format(revenue.amount, revenue.currency)} caption={cdf(revenue)} />
        <Kpi
          label={t("lead.probability")}
          value={t("pipeline.probability", { value: probability })}
          caption={deadline ? t("pipeline.deadline", { date: dates.medium(deadline) }) : undefined}
        />
      </KpiGrid>
      {(phone || email) && (
        <QuickActions>
          <QuickAction
            icon={Phone}
            label={t("lead.call")}
            primary={!!phone}
            disabled={!phone}
            onPress={() => openOutside("tel", phone)}
          />
          <QuickAction
            icon={Mail}
            label={t("lead.email")}
            disabled={!email}
            onPress={() => openOutside("mailto", email)}
          />
        </QuickActions>
      )}
    </>
  );
}

/**
 * Builds the full list of rows each time and gives a falsy value to those that do not apply. The
 * free-text customer name counts only when no customer record is linked. The contact name is
 * dropped when it repeats the customer: a partner and a contact both called "Dépôt Nyota" give one
 * name, not two.
 */
function Contact({ space, lead }: { space: string; lead: CrmLead }) {
  const t = useTranslations("erp.crm.lead");
  const { partner, partnerName, contactName, email, phone, salesperson, team } = lead;
  return (
    <Facts
      title={t("contact")}
      none={{ icon: User, label: t("noContact") }}
      rows={[
        {
          icon: User,
          label: t("openCustomer"),
          value: partner?.name,
          // The check narrows the type as well, since partner may be absent and its id is needed
          // to open the record.
          onPress: () => partner && openRecord(space, "contact", partner.id),
        },
        { icon: User, label: t("customer"), value: !partner && partnerName },
        { icon: User, label: t("contact"), value: contactName !== partner?.name && contactName },
        { icon: Mail, label: t("emailLabel"), value: email, onPress: () => openOutside("mailto", email) },
        { icon: Phone, label: t("phone"), value: phone, mono: true, onPress: () => openOutside("tel", phone) },
        { icon: User, label: t("salesperson"), value: salesperson },
        { icon: Users, label: t("team"), value: team?.name },
      ]}
    />
  );
}

/**
 * The section appears when there are tags or a description, while the creation date has its own
 * test and can stand alone. The tags form one accessible element whose label joins their names,
 * such as "Urgent, Export", so a screen reader does not stop at each pill.
 */
function Notes({ lead }: { lead: CrmLead }) {
  const t = useTranslations("erp.crm.lead");
  const dates = useDates();
  const { tags, description, createdAt } = lead;
  return (
    <>
      {(tags.length > 0 || description) && (
        <Section title={t("description")} style={styles.notes}>
          {tags.length > 0 && (
            <View
              accessible
              aria-label={t("tagsA11y", { tags: tags.map(({ name }) => name).join(", ") })}
              style={styles.pills}
            >
              {tags.map(({ id, name }) => (
                <StatusPill key={id} label={name} size="sm" dot={false} />
              ))}
            </View>
          )}
          {description && <T>{description}</T>}
        </Section>
      )}
      {createdAt && (
        <T variant="caption" color={colors.mutedForeground}>
          {t("created", { date: dates.medium(createdAt) })}
        </T>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  pills: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  notes: { gap: spacing.sm },
});
