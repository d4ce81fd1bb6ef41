import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import Hand from "lucide-react-native/icons/hand";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AdminIncidentDetail } from "@/contract/admin";
import { INCIDENT_STATUSES, type IncidentStatus } from "@/contract/incidents";
import { useAsOpened } from "@/erp/framework/useAsOpened";
import { queryClient } from "@/offline/queryClient";
import { Button } from "@/ui/Button";
import { ChoiceSheet } from "@/ui/ChoiceSheet";
import { spacing } from "@/ui/theme";
import { adminPlaces } from "../reads";
import { useTeamStatus } from "../statuses";
import { useAdminWrite } from "../useAdminWrite";

/** No incident becomes new again. */
export const nextStatuses = (current: IncidentStatus): IncidentStatus[] =>
  INCIDENT_STATUSES.filter((status) => status !== "new" && status !== current);

/** An answer to a write is shown at once. The read that the write started goes on: two answers may cross. */
export function keepIncident(answer: AdminIncidentDetail): void {
  queryClient.setQueryData(adminPlaces.incident(answer.id).key, answer);
}

type Move = { target: IncidentStatus; done: string };

export function StatusActions({ incident: { id, status } }: { incident: AdminIncidentDetail }) {
  const t = useTranslations("erp.admin.incident");
  const admin = useTranslations("incidents.admin");
  const statusOf = useTeamStatus("incident");
  const [isOpen, setOpen] = useState(false);
  const offered = useAsOpened(isOpen, nextStatuses(status)); // read again after a lost answer, another row would lie there
  const { run, running, isRunning } = useAdminWrite<Move, AdminIncidentDetail, AdminIncidentDetail>({
    about: adminPlaces.incident(id),
    method: "PATCH",
    path: `/admin/incidents/${id}`,
    body: ({ target }) => ({ status: target }),
    isSet: (now, { target }) => now.status === target,
    done: ({ done }) => done,
    onSent: keepIncident,
  });
  const choose = async (target: IncidentStatus) => {
    if (await run({ target, done: admin("statusDone", { status: statusOf(target).label }) })) setOpen(false);
  };
  return (
    <View style={styles.buttons}>
      {status === "new" && (
        <Button
          label={t("takeCharge")}
          icon={Hand}
          loading={running?.target === "in_progress"}
          disabled={isRunning}
          onPress={() => run({ target: "in_progress", done: t("takenCharge") })}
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
        dismissible={!isRunning}
        staysOpen
        rows={offered.map((target) => {
          const { label, tone } = statusOf(target);
          const title = admin("setStatus", { status: label });
          return {
            key: target,
            title,
            pill: label,
            pillTone: tone,
            disabled: isRunning,
            onPress: () => choose(target),
          };
        })}
      />
    </View>
  );
}

const styles = StyleSheet.create({ buttons: { gap: spacing.sm } });
