import BadgeCheck from "lucide-react-native/icons/badge-check";
import CircleX from "lucide-react-native/icons/circle-x";
import PackageCheck from "lucide-react-native/icons/package-check";
import PackageSearch from "lucide-react-native/icons/package-search";
import Pencil from "lucide-react-native/icons/pencil";
import Play from "lucide-react-native/icons/play";
import Share2 from "lucide-react-native/icons/share-2";
import type { ReactNode } from "react";
import { useTranslations } from "use-intl";
import type { ManufacturingOrder } from "@/contract/fabrication";
import { type ErpRecord, openRecord, type RecordAction, useSharePdf, useSheet, useVerbs } from "@/erp/framework";
import { ProduceSheets } from "./ProduceSheets";
import { StartSheet } from "./StartSheet";

/** The space says what may be done now. A change that waits to be sent holds back all but the PDF. */
export function useProductionActions(record: ErpRecord<ManufacturingOrder>): {
  actions: RecordAction[];
  sheets?: ReactNode;
} {
  const t = useTranslations("erp.fabrication.detail");
  const { space, data: order, pending } = record;
  const verbs = useVerbs(record);
  const pdf = useSharePdf(space);
  const starting = useSheet();
  const producing = useSheet();
  if (!order) return { actions: [] };

  const { id, reference, report, state } = order;
  const actions: RecordAction[] = [
    {
      ...verbs.action({ key: "confirm", done: t("confirmed") }),
      label: t("confirm"),
      icon: BadgeCheck,
      tone: "primary",
      hidden: !order.canConfirm || pending,
    },
    {
      key: "start",
      label: t("start"),
      icon: Play,
      tone: "primary",
      network: "required",
      hidden: !order.canStart || pending,
      onPress: () => starting.open(),
    },
    {
      key: "produce",
      label: t("produce"),
      icon: PackageCheck,
      tone: order.canStart ? "secondary" : "primary",
      network: "required",
      hidden: !order.canProduce || pending,
      onPress: () => producing.open(),
    },
    {
      key: "edit",
      label: t("edit"),
      icon: Pencil,
      network: state === "draft" ? "queue" : "required",
      hidden: !order.canEdit || pending,
      onPress: () => openRecord(space, "production", id, "modifier"),
    },
    {
      ...verbs.action({ key: "check-availability", done: t("checked"), tone: "neutral" }),
      label: t("check"),
      icon: PackageSearch,
      hidden: !order.canCheckAvailability || pending,
    },
    {
      key: "share",
      label: t("share"),
      icon: Share2,
      network: "required",
      loading: pdf.busy,
      onPress: () => pdf.share(report, id, reference),
    },
    {
      ...verbs.action({ key: "cancel", done: t("cancelled", { reference }) }),
      label: t("cancel"),
      icon: CircleX,
      tone: "danger",
      hidden: !order.canCancel || pending,
      confirm: {
        title: t("cancelTitle", { reference }),
        message: t("cancelMessage"),
        confirmLabel: t("cancel"),
      },
    },
  ];
  return {
    actions,
    sheets: (
      <>
        <StartSheet record={record} order={order} verbs={verbs} sheet={starting} />
        <ProduceSheets record={record} order={order} verbs={verbs} sheet={producing} />
      </>
    ),
  };
}
