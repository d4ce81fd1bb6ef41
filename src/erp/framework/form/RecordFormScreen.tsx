import CircleAlert from "lucide-react-native/icons/circle-alert";
import Save from "lucide-react-native/icons/save";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { ActionBar } from "@/erp/framework/record/ActionBar";
import { PendingWriteNote } from "@/erp/framework/writes/PendingWriteNote";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import type { Icon } from "@/ui/icon";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { LeaveQuestion } from "./KeepTyped";
import type { RecordForm } from "./useRecordForm";

type RecordFormScreenProps<Values> = {
  form: RecordForm<Values>;
  title: string;
  eyebrow?: string;
  saveLabel?: string;
  saveIcon?: Icon;
  actions?: ReactNode;
  blocked?: boolean; // no saving yet
  needsNetworkLabel?: string; // under the save button, where it needs the network
  footer?: ReactNode; // under the save button
  children: ReactNode;
};

/** The frame of a form: its fields, its save button, and what it must ask. */
export function RecordFormScreen<Values>(props: RecordFormScreenProps<Values>) {
  const { form, title, eyebrow, saveLabel, saveIcon = Save, actions, blocked, footer, children } = props;
  const { view, pending, isSent, submitting, submit } = form;
  const t = useTranslations("app.form.record");
  const common = useTranslations("app.ui.common");
  const save = {
    key: "save",
    label: saveLabel ?? t("save"),
    icon: saveIcon,
    tone: "primary" as const,
    network: view.network,
    loading: submitting,
    disabled: blocked,
    onPress: submit,
  };
  return (
    <Screen
      back
      eyebrow={eyebrow}
      title={title}
      actions={actions}
      scrollRef={view.scrollRef}
      footer={
        !pending && (
          <>
            <ActionBar actions={[save]} needsNetworkLabel={props.needsNetworkLabel ?? t("needsNetwork")} />
            {footer}
          </>
        )
      }
    >
      <OfflineBanner readOnly={view.network === "required"} />
      {pending && <PendingWriteNote isSent={isSent} />}
      {view.refusal && <Refusal title={t("spaceRefused")} text={view.refusal} />}
      <View {...view.body} style={[styles.fields, view.isMaking && styles.fixed]}>
        {children}
      </View>
      <LeaveQuestion {...view} />
      <ConfirmSheet
        visible={view.changed}
        onClose={view.closeChanged}
        title={t("changedTitle")}
        message={t("changedBody")}
        confirmLabel={t("reload")}
        cancelLabel={common("close")}
        onConfirm={view.reload}
      />
    </Screen>
  );
}

function Refusal({ title, text }: { title: string; text: string }) {
  return (
    <View role="alert" aria-live="assertive" style={styles.refusal}>
      <CircleAlert size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.danger} aria-hidden />
      <View style={styles.texts}>
        <T variant="smallStrong" color={colors.danger}>
          {title}
        </T>
        <T variant="small" color={colors.danger}>
          {text}
        </T>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fields: { gap: spacing.xl },
  fixed: { pointerEvents: "none" },
  refusal: {
    flexDirection: "row",
    gap: spacing.md,
    padding: 14,
    borderRadius: radius.xl,
    backgroundColor: colors.dangerSoft,
  },
  texts: { flex: 1, gap: 2 },
});
