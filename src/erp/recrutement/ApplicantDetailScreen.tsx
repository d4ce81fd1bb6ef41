import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { ApplicantStage, RecruitmentApplicant } from "@/contract/recrutement";
import { useDates } from "@/core/dates";
import { RecordScreen, StateScreen, StatusBar, useSheet } from "@/erp/framework";
import { Avatar } from "@/ui/Avatar";
import { Card } from "@/ui/Card";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { TITLE_FONT_SCALE } from "@/ui/ScreenTitle";
import { Section } from "@/ui/Section";
import { Stars } from "@/ui/Stars";
import { StatusPill } from "@/ui/StatusPill";
import { asOne } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { ApplicantFacts, Papers, Reach } from "./ApplicantFacts";
import { useApplicant } from "./data";
import { RefuseSheet } from "./RefuseSheet";
import { useApplicantMoves } from "./useApplicantMoves";

export function ApplicantDetailScreen() {
  const t = useTranslations("erp.recrutement");
  const record = useApplicant();
  const { space, data: applicant } = record;
  const refusing = useSheet();
  const writing = useSheet<ApplicantStage>();
  const moves = useApplicantMoves(record, { refusal: refusing.open, email: writing.open });
  if (!applicant) return <StateScreen record={record} label={t("applicant.label")} />;

  const { name, job, stage, stages, status, notes, canRefuse } = applicant;
  const emailed = writing.subject;
  return (
    <RecordScreen
      record={record}
      label={job?.name ?? t("applicant.label")}
      actions={moves.actions}
      chatterSections={["activities", "history"]}
      head={
        <>
          <Identity applicant={applicant} />
          <StatusBar
            steps={stages.map(({ id, name }) => ({ key: String(id), label: name }))}
            current={String(stage?.id ?? "")}
            off={(status === "refused" || status === "archived") && { key: status, label: t(`status.${status}`) }}
            onSelect={moves.choose && ((key) => void moves.choose?.(Number(key)))}
            disabled={moves.isMoving}
          />
        </>
      }
    >
      <Reach applicant={applicant} />
      <Papers space={space} applicant={applicant} />
      <ApplicantFacts applicant={applicant} />
      {notes && (
        <Section title={t("applicant.notes")}>
          <Card>
            <T selectable>{notes}</T>
          </Card>
        </Section>
      )}
      <ConfirmSheet
        visible={writing.visible}
        onClose={writing.onClose}
        title={t("applicant.emailStageTitle", { stage: emailed?.name ?? "" })}
        message={t("applicant.emailStageMessage", { name })}
        confirmLabel={t("applicant.emailStageConfirm")}
        onConfirm={() => emailed && moves.moveTo(emailed)}
      />
      {/* An open one stays to tell, although the refusal shows already. */}
      {(canRefuse || refusing.visible) && (
        <RefuseSheet sheet={refusing} record={record} name={name} verbs={moves.verbs} />
      )}
    </RecordScreen>
  );
}

function Identity({ applicant }: { applicant: RecruitmentApplicant }) {
  const t = useTranslations("erp.recrutement");
  const dates = useDates();
  const { name, appliedAt, status, priority } = applicant;
  return (
    <View style={styles.identity}>
      <Avatar name={name} size={64} />
      <T variant="display" role="heading" maxFontSizeMultiplier={TITLE_FONT_SCALE} style={styles.centred}>
        {name}
      </T>
      <T variant="small" color={colors.mutedForeground}>
        {t("board.applied", { date: dates.moment(appliedAt) })}
      </T>
      {status === "hired" && <StatusPill label={t("status.hired")} tone="success" style={styles.pill} />}
      {priority > 0 && (
        <View {...asOne(t("board.priority", { count: priority }))}>
          <Stars value={priority} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  identity: { alignItems: "center", gap: spacing.sm },
  centred: { textAlign: "center" },
  pill: { alignSelf: "center" },
});
