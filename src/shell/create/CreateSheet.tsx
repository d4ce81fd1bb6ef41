import type { Href } from "expo-router";
import { useTranslations } from "use-intl";
import { openScreen } from "@/erp/framework/open";
import { useErpContext } from "@/erp/framework/space";
import { useConnectivity } from "@/offline/connectivity";
import type { DomainManifest } from "@/shell/domains/manifests";
import { domainIcon } from "@/shell/domains/registry";
import { useLabel } from "@/shell/domains/useLabel";
import { type Choice, ChoiceSheet } from "@/ui/ChoiceSheet";
import { EmptyState, NotYetSeenState } from "@/ui/EmptyState";
import { SkeletonList } from "@/ui/SkeletonList";
import { creationsIn, type OfferedCreation } from "./creations";

type CreateSheetProps = { visible: boolean; onClose: () => void; space: string; domains: DomainManifest[] };

/** What one may make in the space, whatever the domain. */
export function CreateSheet({ visible, onClose, space, domains }: CreateSheetProps) {
  const t = useTranslations("app.coque.create");
  const label = useLabel();
  const { online } = useConnectivity();
  const { data, isFetching } = useErpContext(space);
  const allowed = data?.create;
  const rowOf = ({ action, labelKey, path, network, manifest }: OfferedCreation): Choice => {
    const isBlocked = network === "required" && !online;
    return {
      key: action,
      icon: domainIcon(manifest),
      title: label(labelKey),
      subtitle: online || isBlocked ? label(manifest.labelKey) : t("queued"),
      pill: isBlocked ? t("needsNetwork") : undefined,
      disabled: isBlocked,
      onPress: () => openScreen(`/erp/${space}/${path}` as Href),
    };
  };
  const rows = allowed ? creationsIn(domains, allowed).map(rowOf) : [];
  return (
    <ChoiceSheet visible={visible} onClose={onClose} title={t("title")} rows={rows}>
      {!allowed && (online && isFetching ? <SkeletonList rows={3} /> : <NotYetSeenState />)}
      {allowed && !rows.length && <EmptyState title={t("empty")} />}
    </ChoiceSheet>
  );
}
