import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import Hand from "lucide-react-native/icons/hand";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AdminIncidentDetail } from "@/contract/admin";
import { INCIDENT_STATUSES, type IncidentStatus } from "@/contract/incidents";
import { putAnswer } from "@/offline/reads";
import { Button } from "@/ui/Button";
import { ChoiceSheet } from "@/ui/ChoiceSheet";
import { spacing } from "@/ui/theme";
import { adminKeys } from "../reads";
import { useTeamStatus } from "../statuses";
import { useAdminWrite } from "../useAdminWrite";

/** No incident becomes new again. */
export const nextStatuses = (current: IncidentStatus): IncidentStatus[] =>
  INCIDENT_STATUSES.filter((status) => status !== "new" && status !== current);

/** An answer to a write is the incident as it now is. */
export const keepIncident = (answer: AdminIncidentDetail): void => putAnswer(adminKeys.incident(answer.id), answer);

export function StatusActions({ incident: { id, status } }: { incident: AdminIncidentDetail }) {
  const t = useTranslations("erp.admin.incident");
  const admin = useTranslations("incidents.admin");
  const statusOf = useTeamStatus("incident");
  const [isOpen, setOpen] = useState(false);
  const isNew = status === "new";
  const { run, running, isRunning } = useAdminWrite<IncidentStatus, AdminIncidentDetail>({
    method: "PATCH",
    path: `/admin/incidents/${id}`,
    body: (target: IncidentStatus) => ({ status: target }),
    done: (target) =>
      isNew && target === "in_progress" ? t("takenCharge") : admin("statusDone", { status: statusOf(target).label }),
    onSent: keepIncident,
  });
  return (
    <View style={styles.buttons}>
      {isNew && (
        <Button
          label={t("takeCharge")}
          icon={Hand}
          loading={running === "in_progress"}
          disabled={isRunning}
          onPress={() => run("in_progress")}
        />
      )}
      <Button
        label={t("changeStatus")}
        icon={ArrowLeftRight}
        variant="neutral"
        size="md"
        disabled={isRunning}
        onPress={() => setOpen(true)}
      />
      <ChoiceSheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        title={t("changeStatus")}
        description={t("changeStatusHint")}
        rows={nextStatuses(status).map((target) => {
          const { label, tone } = statusOf(target);
          const title = admin("setStatus", { status: label });
          return { key: target, title, pill: label, pillTone: tone, onPress: () => void run(target) };
        })}
      />
    </View>
  );
}

const styles = StyleSheet.create({ buttons: { gap: spacing.sm } });
