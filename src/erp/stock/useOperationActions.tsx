/*
 * Builds the buttons of a stock operation's screen from the flags that came with the operation,
 * together with the sheet that one of them opens. Checking and cancelling run through the record's
 * verbs, processing opens another screen, and sharing makes a PDF. The caller has to render the
 * returned sheets as well as the actions, or the return button has nothing to show.
 */
import Ban from "lucide-react-native/icons/ban";
import PackageCheck from "lucide-react-native/icons/package-check";
import ScanLine from "lucide-react-native/icons/scan-line";
import Share2 from "lucide-react-native/icons/share-2";
import Undo2 from "lucide-react-native/icons/undo-2";
import type { ReactNode } from "react";
import { useTranslations } from "use-intl";
import type { StockOperation } from "@/contract/stock";
import { type ErpRecord, openScreen, type RecordAction, useSharePdf, useSheet, useVerbs } from "@/erp/framework";
import { isFromVendor } from "./data";
import { ReturnSheet } from "./ReturnSheet";

/** The space says what may be done now. Only processing begins without a network. */
export function useOperationActions(record: ErpRecord<StockOperation>): {
  actions: RecordAction[];
  sheets?: ReactNode;
} {
  const t = useTranslations("erp.stock.operation");
  const { space, data: operation } = record;
  const verbs = useVerbs(record);
  const pdf = useSharePdf(space);
  const returning = useSheet();
  // Until the operation is loaded there is nothing to offer. This return has to stay below the
  // hooks, since React needs them called in the same order on each render.
  if (!operation) return { actions: [] };

  const { id, code, reference, report, canProcess, canCheckAvailability, canReturn, canCancel } = operation;
  // Takes the operation as a parameter because it judges the answer to the check, not the one on
  // screen: "assigned" reads as ready, any other state as partial, in a neutral tone.
  const isReady = ({ state }: StockOperation) => state === "assigned";
  const actions: RecordAction[] = [
    {
      key: "process",
      label: t(`process.${code}`),
      icon: ScanLine,
      tone: "primary",
      hidden: !canProcess,
      onPress: () => openScreen(`/erp/${space}/stock/operations/${id}/traiter`),
    },
    {
      ...verbs.action({
        key: "check-availability",
        done: (checked) => t(isReady(checked) ? "checkReady" : "checkPartial"),
        tone: (checked) => (isReady(checked) ? undefined : "neutral"),
      }),
      label: t("check"),
      icon: PackageCheck,
      hidden: !canCheckAvailability,
    },
    {
      key: "return",
      label: t(isFromVendor(operation) ? "giveBack" : code === "outgoing" ? "takeBack" : "return"),
      icon: Undo2,
      network: "required",
      hidden: !canReturn,
      // Only opens the sheet; the return itself is left to ReturnSheet, which gets this same
      // handle below.
      onPress: () => returning.open(),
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
      ...verbs.action({ key: "cancel", done: (cancelled) => t("cancelled", { reference: cancelled.reference }) }),
      label: t("cancel"),
      icon: Ban,
      tone: "danger",
      hidden: !canCancel,
      confirm: {
        title: t("cancelTitle", { reference }),
        message: t("cancelMessage"),
        confirmLabel: t("cancel"),
      },
    },
  ];
  // The sheet shares the verbs of the actions instead of making its own, so both work on the same
  // record.
  return {
    actions,
    sheets: <ReturnSheet space={space} operation={operation} verbs={verbs} sheet={returning} />,
  };
}
