import Check from "lucide-react-native/icons/check";
import ExternalLink from "lucide-react-native/icons/external-link";
import Info from "lucide-react-native/icons/info";
import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { AccueilActivity } from "@/contract/accueil";
import { noonOf } from "@/core/dates";
import { openScreen } from "@/erp/framework/open";
import { useConnectivity } from "@/offline/connectivity";
import type { DomainManifest } from "@/shell/domains/manifests";
import { appHref, appLabelKey, domainForApp } from "@/shell/domains/registry";
import { useLabel } from "@/shell/domains/useLabel";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Sheet } from "@/ui/Sheet";
import { StatusPill } from "@/ui/StatusPill";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { useTyped } from "@/ui/typed";
import { useRecordLabel } from "./words";

type ActivitySheetProps = {
  activity?: AccueilActivity; // none: closed
  space: string;
  domains: DomainManifest[]; // those that the space offers
  onClose: () => void;
  onDone: (activity: AccueilActivity, feedback: string) => void;
};

/** What an activity is about, and the two things one can do: go there, or mark it done. */
export function ActivitySheet({ activity: given, space, domains, onClose, onDone }: ActivitySheetProps) {
  const t = useTranslations("erp.accueil");
  const label = useLabel();
  const { online } = useConnectivity();
  const [activity, setActivity] = useState(given); // stays while the sheet slides away
  const [feedback, setFeedback] = useState("");
  if (given && given !== activity) {
    setActivity(given);
    if (given.id !== activity?.id) setFeedback("");
  }
  useTyped(!!given && !!feedback.trim());
  if (!activity) return null;

  const { app, automated, title } = activity;
  const domain = app ? domainForApp(app, domains) : undefined;
  const appName = app && label(appLabelKey(app));
  const isOpenFirst = automated && !!domain;
  const done = (
    <Button
      key="done"
      label={t("activity.markDone")}
      icon={Check}
      variant={isOpenFirst ? "neutral" : "primary"}
      onPress={() => {
        onClose();
        onDone(activity, feedback);
      }}
    />
  );
  const open = domain && (
    <Button
      key="open"
      label={t("sheet.open", { app: appName! })}
      icon={ExternalLink}
      variant={isOpenFirst ? "primary" : "neutral"}
      disabled={domain.requiresOnline && !online}
      onPress={() => {
        onClose();
        openScreen(appHref(domain, app!, space));
      }}
    />
  );
  return (
    <Sheet visible={!!given} onClose={onClose} title={title} footer={isOpenFirst ? [open, done] : [done, open]}>
      <Details activity={activity} />
      {automated && (
        <View style={styles.notice}>
          <Info size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
          <T variant="small" style={styles.noticeText}>
            {appName ? t("sheet.automated", { app: appName }) : t("sheet.automatedNoApp")}
          </T>
        </View>
      )}
      <Field
        label={t("sheet.feedback")}
        hint={t("sheet.feedbackHint")}
        optional
        multiline
        maxLength={2000}
        value={feedback}
        onChangeText={setFeedback}
      />
    </Sheet>
  );
}

function Details({ activity }: { activity: AccueilActivity }) {
  const t = useTranslations("erp.accueil");
  const format = useFormatter();
  const recordLabel = useRecordLabel();
  const { type, kind, record, deadline, state, note } = activity;
  const day = format.dateTime(noonOf(deadline), { weekday: "long", day: "numeric", month: "long" });
  const pills = {
    overdue: { label: t("activity.late"), tone: "attention" },
    today: { label: t("activity.today"), tone: "info" },
    planned: undefined,
  } as const;
  const pill = pills[state];
  return (
    <>
      <Detail caption={t("sheet.type")} value={type || t(`kinds.${kind}`)} />
      {record.name !== "" && <Detail caption={t("sheet.document")} value={recordLabel(activity)} />}
      <Detail caption={t("sheet.deadline")} value={day} more={state === "overdue" && t("activity.late")}>
        {pill && <StatusPill {...pill} size="sm" />}
      </Detail>
      {note !== "" && <Detail caption={t("sheet.note")} value={note} />}
    </>
  );
}

type DetailProps = { caption: string; value: string; more?: string | false; children?: ReactNode };

function Detail({ caption, value, more, children }: DetailProps) {
  return (
    <View {...asOne(say(`${caption} : ${value}`, more))}>
      <T variant="caption" color={colors.mutedForeground}>
        {caption}
      </T>
      <View style={styles.value}>
        <T>{value}</T>
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  value: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: spacing.sm },
  notice: {
    flexDirection: "row",
    gap: spacing.sm,
    padding: spacing.md,
    borderRadius: radius.lg,
    backgroundColor: colors.infoSoft,
  },
  noticeText: { flex: 1 },
});
