import Download from "lucide-react-native/icons/download";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import type { AdminSpace, SpaceAppRequest } from "@/contract/admin";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Sheet } from "@/ui/Sheet";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { adminPlaces } from "../reads";
import { useAdminWrite } from "../useAdminWrite";
import { useTeamRole } from "../useTeamRole";

type Props = { space: AdminSpace; request: SpaceAppRequest };
type ChoiceProps = Props & { isRefusing: boolean; setRefusing(isRefusing: boolean): void };

const NOTE_MAX = 500; // letters
const CLOSED = { installed: "closedInstalled", rejected: "closedRejected" } as const;

/** Installs or refuses; says why it can't. */
export function Decision({ space, request }: Props) {
  const t = useTranslations("erp.admin.appRequest");
  const manage = useTranslations("admin.space.manage");
  const { isAdmin } = useTeamRole();
  const [isRefusing, setRefusing] = useState(false);
  const { status } = request;
  // An open sheet stays to tell, although the request shows as refused already.
  if (status !== "pending" && !isRefusing) {
    const closed = CLOSED[status];
    return closed && <Caption>{t(closed)}</Caption>;
  }
  if (!isAdmin) return <Caption>{manage("readOnly")}</Caption>;
  return <Choice space={space} request={request} isRefusing={isRefusing} setRefusing={setRefusing} />;
}

const Caption = ({ children }: { children: string }) => (
  <T variant="small" color={colors.inkSoft} style={styles.centred}>
    {children}
  </T>
);

function Choice({ space, request, isRefusing, setRefusing }: ChoiceProps) {
  const t = useTranslations("erp.admin.appRequest");
  const manage = useTranslations("admin.space.manage");
  const [note, setNote] = useState("");
  const [error, setError] = useState<string>();
  const { id: requestId, reference } = request;
  const missing = request.apps.filter((slug) => !space.apps.includes(slug));
  const apps = missing.length ? missing : request.apps;
  const about = adminPlaces.space(space.id);
  const install = useAdminWrite({
    about,
    path: `/admin/spaces/${space.id}/apps`,
    body: { apps, requestId },
    done: manage("done.install"),
  });
  const refuse = useAdminWrite({
    about,
    path: `/admin/app-requests/${requestId}/reject`,
    body: { note: note.trim() },
    done: manage("done.reject"),
    onFailed: setError,
  });
  const isRunning = install.isRunning || refuse.isRunning;
  const isChanging = space.installing.length + space.removing.length > 0;
  const isOpen = space.status === "active";
  const confirm = async () => {
    setError(undefined);
    if (!(await refuse.run())) return;
    setRefusing(false);
    setNote("");
  };
  return (
    <>
      <Button
        label={manage("installN", { count: apps.length })}
        icon={Download}
        loading={install.isRunning}
        disabled={isRunning || isChanging || !isOpen}
        onPress={() => install.run()}
      />
      <Button
        label={manage("reject")}
        icon={X}
        variant="neutral"
        size="md"
        disabled={isRunning}
        onPress={() => setRefusing(true)}
      />
      {!isOpen && <Caption>{t("notOpen")}</Caption>}
      {isOpen && isChanging && <Caption>{manage("installingHint")}</Caption>}
      <Sheet
        visible={isRefusing}
        onClose={() => setRefusing(false)}
        title={t("rejectTitle", { reference })}
        description={t("rejectLead")}
        dismissible={!refuse.isRunning}
        footer={
          <>
            <Button label={manage("confirmReject")} variant="danger" loading={refuse.isRunning} onPress={confirm} />
            <Button
              label={manage("cancel")}
              variant="neutral"
              size="md"
              disabled={refuse.isRunning}
              onPress={() => setRefusing(false)}
            />
          </>
        }
      >
        <Field
          label={manage("rejectNote")}
          placeholder={t("notePlaceholder")}
          value={note}
          onChangeText={setNote}
          maxLength={NOTE_MAX}
          error={error}
          optional
          multiline
        />
      </Sheet>
    </>
  );
}

const styles = StyleSheet.create({ centred: { textAlign: "center" } });
