import Eye from "lucide-react-native/icons/eye";
import EyeOff from "lucide-react-native/icons/eye-off";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { type AppSlug, getApp, uninstallBlockers } from "@/contract/catalogue";
import { useAsOpened } from "@/erp/framework/useAsOpened";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Sheet } from "@/ui/Sheet";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { adminPlaces } from "../reads";
import { useAdminWrite } from "../useAdminWrite";
import { useCatalogNames } from "../useCatalogNames";
import { useEstimate } from "./useEstimate";

type AppActionsSheetProps = { space: AdminSpace; app: AppSlug | undefined; onClose: () => void };

/** What an administrator does to one installed app. */
export function AppActionsSheet({ space: latest, app, onClose }: AppActionsSheetProps) {
  const space = useAsOpened(!!app, latest); // read again after a lost answer, "hide" would turn into "show" under the finger
  const [shown, setShown] = useState(app); // stays while the sheet goes down
  if (app && app !== shown) setShown(app);
  return shown ? <AppSheet space={space} app={shown} visible={!!app} onClose={onClose} /> : null;
}

type OfApp = { space: AdminSpace; app: AppSlug };

/** One sheet whose content changes: a second one would open while the first is still leaving. */
function AppSheet({ space, app, visible, onClose }: OfApp & { visible: boolean; onClose: () => void }) {
  const t = useTranslations("admin.space.manage");
  const own = useTranslations("erp.admin.space");
  const { format } = useMoneyFormat();
  const { appName } = useCatalogNames();
  const estimate = useEstimate(space);
  const [isConfirming, setConfirming] = useState(false);
  const [typed, setTyped] = useState("");
  const { id, subdomain, apps, hiddenApps } = space;
  const isHidden = hiddenApps.includes(app);
  const confirm = typed.trim();
  const about = adminPlaces.space(id);
  const writes = {
    upgrade: useAdminWrite({
      about,
      path: `/admin/spaces/${id}/upgrade`,
      body: { apps: [app] },
      done: t("done.upgrade"),
    }),
    visibility: useAdminWrite({
      about,
      path: `/admin/spaces/${id}/apps/visibility`,
      body: { app, hidden: !isHidden },
      isSet: (now) => now.hiddenApps.includes(app) === !isHidden,
      done: t(isHidden ? "done.show" : "done.hide"),
    }),
    uninstall: useAdminWrite({
      about,
      path: `/admin/spaces/${id}/apps/uninstall`,
      body: { app, confirm },
      isSet: (now) => now.removing.includes(app) || !now.apps.includes(app),
      done: t("done.uninstall"),
    }),
  };
  const isRunning = Object.values(writes).some((write) => write.isRunning);
  // What was typed for one app must not confirm the next.
  const close = () => {
    setConfirming(false);
    setTyped("");
    onClose();
  };
  const run = async (name: keyof typeof writes) => {
    if (await writes[name].run()) close();
  };
  const sheet = { visible, onClose: close, dismissible: !isRunning };
  if (!isConfirming)
    return (
      <Sheet
        {...sheet}
        title={appName(app)}
        description={own("appSheetLead", { price: format(getApp(app)?.priceUsd ?? 0, "USD") })}
      >
        <Actions space={space} app={app} isRunning={isRunning} onRun={run} onUninstall={() => setConfirming(true)} />
      </Sheet>
    );
  // It erases the app's data: the space's address must be typed first.
  return (
    <Sheet
      {...sheet}
      title={t("uninstallTitle", { app: appName(app), subdomain })}
      footer={
        <>
          <Button
            label={t("uninstallSubmit")}
            icon={Trash2}
            variant="danger"
            loading={isRunning}
            disabled={confirm.toLowerCase() !== subdomain}
            onPress={() => run("uninstall")}
          />
          <Button
            label={t("cancel")}
            variant="neutral"
            size="md"
            disabled={isRunning}
            onPress={() => setConfirming(false)}
          />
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

type ActionsProps = OfApp & { isRunning: boolean; onRun(name: "upgrade" | "visibility"): void; onUninstall(): void };

function Actions({ space, app, isRunning, onRun, onUninstall }: ActionsProps) {
  const t = useTranslations("erp.admin.space");
  const manage = useTranslations("admin.space.manage");
  const blocker = useBlocker(space, app);
  const { status, upgrading, removing, installing, hiddenApps, hideable } = space;
  const isHidden = hiddenApps.includes(app);
  const isLeaving = removing.includes(app);
  const isActive = status === "active";
  const isOff = isRunning || isLeaving || !(isActive || status === "suspended");
  return (
    <>
      {isHidden && (
        <T variant="small" color={colors.inkSoft}>
          {manage("hiddenHint")}
        </T>
      )}
      {isLeaving && (
        <T variant="small" color={colors.inkSoft}>
          {manage("removingHint")}
        </T>
      )}
      <ListGroup>
        <ListRow
          icon={RefreshCw}
          title={t("upgradeApp")}
          subtitle={upgrading ? manage("upgradingHint") : t("upgradeAppHint")}
          subtitleLines={0}
          disabled={isOff || upgrading}
          onPress={() => onRun("upgrade")}
        />
        {hideable.includes(app) ? (
          <ListRow
            icon={isHidden ? Eye : EyeOff}
            title={manage(isHidden ? "show" : "hide")}
            subtitle={manage(isHidden ? "showHint" : "hideHint")}
            subtitleLines={0}
            disabled={isOff}
            onPress={() => onRun("visibility")}
          />
        ) : (
          <ListRow
            icon={EyeOff}
            iconTone="neutral"
            title={manage("hide")}
            subtitle={manage("noMenus")}
            subtitleLines={0}
          />
        )}
        <ListRow
          icon={Trash2}
          iconTone={blocker ? "neutral" : "danger"}
          title={manage("uninstall")}
          subtitle={blocker ?? t(isActive ? "uninstallHint" : "uninstallActiveOnly")}
          subtitleLines={0}
          destructive={!blocker}
          disabled={isOff || !!blocker || !isActive || installing.length > 0}
          onPress={onUninstall}
        />
      </ListGroup>
    </>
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
