import CirclePause from "lucide-react-native/icons/circle-pause";
import CirclePlay from "lucide-react-native/icons/circle-play";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import type { SpaceStatus } from "@/contract/mobile";
import { Button } from "@/ui/Button";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { adminPlaces } from "../reads";
import { useAdminWrite } from "../useAdminWrite";
import { useTeamRole } from "../useTeamRole";

type Action = "retry" | "resume" | "upgrade" | "suspend";

const ACTIONS = {
  provisioning: [],
  failed: ["retry"],
  suspended: ["resume", "upgrade"],
  active: ["upgrade", "suspend"],
} as const satisfies Record<SpaceStatus, Action[]>;
const ICONS = { retry: RotateCw, resume: CirclePlay, upgrade: RefreshCw, suspend: CirclePause };
const IS_SET: Record<Action, (now: SpaceStatus) => boolean> = {
  retry: (now) => now !== "failed",
  resume: (now) => now !== "suspended",
  suspend: (now) => now === "suspended",
  upgrade: () => true, // it ran
};
/** The others run at once. */
const ASKS: readonly Action[] = ["upgrade", "suspend"];

export function SpaceActions({ space }: { space: AdminSpace }) {
  const { isAdmin } = useTeamRole();
  return isAdmin ? <Buttons space={space} /> : <ReadOnlyNote />;
}

function Buttons({ space: { id, subdomain, status, upgrading } }: { space: AdminSpace }) {
  const t = useTranslations("admin.space");
  const upgradeText = useTranslations("erp.admin.space")("upgradeConfirm", { subdomain });
  const [asked, setAsked] = useState<Action>();
  const { run, running, isRunning } = useAdminWrite<Action, unknown, AdminSpace>({
    about: adminPlaces.space(id),
    path: (action) => `/admin/spaces/${id}/${action}`,
    body: (action) => (action === "upgrade" ? { apps: [] } : undefined), // none: the platform's own modules
    isSet: (now, action) => IS_SET[action](now.status),
    done: (action) => t(`done.${action}`),
  });
  const actions: readonly Action[] = ACTIONS[status] ?? []; // none in a state that this build doesn't know
  return (
    <>
      {actions.length > 0 && (
        <View style={styles.buttons}>
          {actions.map((action) => (
            <Button
              key={action}
              label={t(`actions.${action}`)}
              icon={ICONS[action]}
              variant={ASKS.includes(action) ? "neutral" : "primary"}
              size={ASKS.includes(action) ? "md" : "lg"}
              loading={running === action}
              disabled={isRunning || (action === "upgrade" && upgrading)}
              onPress={() => (ASKS.includes(action) ? setAsked(action) : run(action))}
            />
          ))}
        </View>
      )}
      <ConfirmSheet
        visible={asked === "upgrade"}
        onClose={() => setAsked(undefined)}
        title={t("actions.upgrade")}
        message={upgradeText}
        confirmLabel={t("actions.upgrade")}
        onConfirm={() => run("upgrade")}
      />
      <ConfirmSheet
        visible={asked === "suspend"}
        onClose={() => setAsked(undefined)}
        title={t("actions.suspend")}
        message={t("confirmSuspend", { subdomain })}
        confirmLabel={t("actions.suspend")}
        tone="danger"
        onConfirm={() => run("suspend")}
      />
    </>
  );
}

function ReadOnlyNote() {
  const text = useTranslations("admin")("readOnly");
  return (
    <View style={styles.note}>
      <ShieldCheck size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
      <T variant="small" color={colors.inkSoft} style={styles.text}>
        {text}
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { gap: spacing.sm },
  note: { flexDirection: "row", gap: spacing.sm },
  text: { flex: 1 },
});
