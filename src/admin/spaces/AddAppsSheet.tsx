import { useState } from "react";
import { useTranslations } from "use-intl";
import type { AdminSpace } from "@/contract/admin";
import { APPS, type AppSlug, resolveSelection } from "@/contract/catalogue";
import { useAsOpened } from "@/erp/framework/useAsOpened";
import { AppChecklist } from "@/plateforme/AppChecklist";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/Sheet";
import { T } from "@/ui/T";
import { adminPlaces } from "../reads";
import { useAdminWrite } from "../useAdminWrite";
import { useEstimate } from "./useEstimate";

type AddAppsSheetProps = { space: AdminSpace; visible: boolean; onClose: () => void };

/** Apps to install, with those that they need. */
export function AddAppsSheet({ space: latest, visible, onClose }: AddAppsSheetProps) {
  const space = useAsOpened(visible, latest); // read again after a lost answer, what was ticked would vanish
  const t = useTranslations("admin.space.manage");
  const auto = useTranslations("erp.admin.space")("addedAuto");
  const estimate = useEstimate(space);
  const [picked, setPicked] = useState<AppSlug[]>([]);
  const isNew = (slug: AppSlug) => !space.apps.includes(slug);
  const apps = resolveSelection(picked).apps.filter(isNew);
  const { run, isRunning } = useAdminWrite({
    about: adminPlaces.space(space.id),
    path: `/admin/spaces/${space.id}/apps`,
    body: { apps },
    isSet: (now) => apps.every((slug) => now.apps.includes(slug) || now.installing.includes(slug)),
    done: t("done.install"),
  });
  const close = () => {
    setPicked([]);
    onClose();
  };
  const install = async () => {
    if (await run()) close();
  };
  const toggle = (slug: AppSlug) =>
    setPicked((now) => (now.includes(slug) ? now.filter((one) => one !== slug) : [...now, slug]));
  const stateOf = (slug: AppSlug) => {
    const isAuto = !picked.includes(slug) && apps.includes(slug);
    return { checked: apps.includes(slug), locked: isAuto, disabled: isRunning, detail: isAuto ? auto : undefined };
  };
  return (
    <Sheet
      visible={visible}
      onClose={close}
      title={t("add")}
      description={apps.length ? estimate([...space.apps, ...apps]) : t("installingHint")}
      dismissible={!isRunning}
      footer={
        <Button
          label={apps.length ? t("installN", { count: apps.length }) : t("install")}
          loading={isRunning}
          disabled={!apps.length}
          onPress={install}
        />
      }
    >
      {APPS.some(({ slug }) => isNew(slug)) ? (
        <AppChecklist apps={APPS} only={isNew} stateOf={stateOf} onToggle={toggle} />
      ) : (
        <T>{t("nothingToAdd")}</T>
      )}
    </Sheet>
  );
}
