import Eye from "lucide-react-native/icons/eye";
import EyeOff from "lucide-react-native/icons/eye-off";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { type AppSlug, getApp, uninstallBlockers } from "@/contract/catalogue";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Sheet } from "@/ui/Sheet";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useAdminWrite } from "../useAdminWrite";
import { useCatalogNames } from "../useCatalogNames";
import { useEstimate } from "./useEstimate";

type AppActionsSheetProps = { space: AdminSpace; app: AppSlug | undefined; onClose: () => void };

/** What an administrator does to one installed app. */
export function AppActionsSheet({ space, app, onClose }: AppActionsSheetProps) {
  const [shown, setShown] = useState(app); // stays while the sheet goes down
  const [isRemoving, setRemoving] = useState(false);
  if (app && app !== shown) setShown(app);
  if (!shown) return null;
  const close = () => {
    setRemoving(false);
    onClose();
  };
  const props = { space, app: shown, onClose: close };
  return (
    <>
      <Actions {...props} visible={!!app && !isRemoving} onUninstall={() => setRemoving(true)} />
      <Uninstall {...props} visible={!!app && isRemoving} onCancel={() => setRemoving(false)} />
    </>
  );
}

type PartProps = { space: AdminSpace; app: AppSlug; visible: boolean; onClose: () => void };

function Actions({ space, app, visible, onClose, onUninstall }: PartProps & { onUninstall: () => void }) {
  const t = useTranslations("erp.admin.space");
  const manage = useTranslations("admin.space.manage");
  const { format } = useMoneyFormat();
  const { appName } = useCatalogNames();
  const blocker = useBlocker(space, app);
  const { id, status, upgrading, removing, installing, hiddenApps, hideable } = space;
  const isHidden = hiddenApps.includes(app);
  const isLeaving = removing.includes(app);
  const upgrade = useAdminWrite({
    path: `/admin/spaces/${id}/upgrade`,
    body: { apps: [app] },
    done: manage("done.upgrade"),
  });
  const visibility = useAdminWrite({
    path: `/admin/spaces/${id}/apps/visibility`,
    body: { app, hidden: !isHidden },
    done: manage(isHidden ? "done.show" : "done.hide"),
  });
  const isRunning = upgrade.isRunning || visibility.isRunning;
  const runAndClose = async (run: () => Promise<boolean>) => {
    if (await run()) onClose();
  };
  const note = isLeaving ? "removingHint" : isHidden ? "hiddenHint" : undefined;
  const isActive = status === "active";
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      title={appName(app)}
      description={t("appSheetLead", { price: format(getApp(app)?.priceUsd ?? 0, "USD") })}
      dismissible={!isRunning}
    >
      {note && (
        <T variant="small" color={colors.inkSoft}>
          {manage(note)}
        </T>
      )}
      <ListGroup>
        <ListRow
          icon={RefreshCw}
          title={t("upgradeApp")}
          subtitle={upgrading ? manage("upgradingHint") : t("upgradeAppHint")}
          disabled={upgrading || isLeaving || isRunning}
          onPress={() => runAndClose(upgrade.run)}
        />
        {hideable.includes(app) ? (
          <ListRow
            icon={isHidden ? Eye : EyeOff}
            title={manage(isHidden ? "show" : "hide")}
            subtitle={manage(isHidden ? "showHint" : "hideHint")}
            disabled={isLeaving || isRunning}
            onPress={() => runAndClose(visibility.run)}
          />
        ) : (
          <ListRow icon={EyeOff} iconTone="neutral" title={manage("hide")} subtitle={manage("noMenus")} />
        )}
        <ListRow
          icon={Trash2}
          iconTone={blocker ? "neutral" : "danger"}
          title={manage("uninstall")}
          subtitle={blocker ?? t(isActive ? "uninstallHint" : "uninstallActiveOnly")}
          subtitleLines={4}
          destructive={!blocker}
          disabled={!!blocker || !isActive || isLeaving || installing.length > 0 || isRunning}
          onPress={onUninstall}
        />
      </ListGroup>
    </Sheet>
  );
}

/** Why the app can't go: the space's trade needs it, or another app does. */
function useBlocker({ solution, apps }: AdminSpace, app: AppSlug): string | undefined {
  const t = useTranslations("admin.space.manage");
  const { appNames, solutionName } = useCatalogNames();
  const by = uninstallBlockers({ solution, apps }, app);
  if (by.solution) return t("inSolution", { solution: solutionName(by.solution) });
  return by.apps.length ? t("requiredBy", { apps: appNames(by.apps), count: by.apps.length }) : undefined;
}

/** Erases the app's data: the space's address must be typed first. */
function Uninstall({ space, app, visible, onClose, onCancel }: PartProps & { onCancel: () => void }) {
  const t = useTranslations("admin.space.manage");
  const { appName } = useCatalogNames();
  const estimate = useEstimate(space);
  const [typed, setTyped] = useState("");
  const { id, subdomain, apps } = space;
  const confirm = typed.trim();
  const { run, isRunning } = useAdminWrite({
    path: `/admin/spaces/${id}/apps/uninstall`,
    body: { app, confirm },
    done: t("done.uninstall"),
  });
  // What was typed for one app must not confirm the next.
  const leave = (then: () => void) => () => {
    setTyped("");
    then();
  };
  const close = leave(onClose);
  const uninstall = async () => {
    if (await run()) close();
  };
  return (
    <Sheet
      visible={visible}
      onClose={close}
      title={t("uninstallTitle", { app: appName(app), subdomain })}
      dismissible={!isRunning}
      footer={
        <>
          <Button
            label={t("uninstallSubmit")}
            icon={Trash2}
            variant="danger"
            loading={isRunning}
            disabled={confirm.toLowerCase() !== subdomain}
            onPress={uninstall}
          />
          <Button label={t("cancel")} variant="neutral" size="md" disabled={isRunning} onPress={leave(onCancel)} />
        </>
      }
    >
      <T>{t("uninstallBody")}</T>
      <T variant="small" color={colors.inkSoft}>
        {estimate(apps.filter((slug) => slug !== app))}
      </T>
      <Field
        label={t("uninstallConfirm", { subdomain })}
        placeholder={subdomain}
        value={typed}
        onChangeText={setTyped}
        autoCapitalize="none"
        autoCorrect={false}
        mono
      />
    </Sheet>
  );
}
