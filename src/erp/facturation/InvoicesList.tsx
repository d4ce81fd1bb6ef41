import { useQuery } from "@tanstack/react-query";
import BookOpenCheck from "lucide-react-native/icons/book-open-check";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import { useTranslations } from "use-intl";
import type { InvoiceSide } from "@/contract/facturation";
import { ListScreen, offlineReviewKey, openScreen, useErpContext, useList, useRights, useSpace } from "@/erp/framework";
import { refreshed, withoutFormer } from "@/offline/reads";
import { IconButton } from "@/ui/IconButton";
import { invoiceCounts, invoiceList } from "./data";
import { InvoiceRow } from "./InvoiceRow";
import { OfflineReviewRow } from "./OfflineReviewRow";

export const InvoicesList = () => <DocumentsList side="customer" />;
export const VendorBillsList = () => <DocumentsList side="vendor" />;

function DocumentsList({ side }: { side: InvoiceSide }) {
  const t = useTranslations("erp.facturation");
  const space = useSpace();
  const list = useList(invoiceList(space, side));
  const counts = withoutFormer(useQuery(invoiceCounts(space, side, list.q)));
  const rights = useRights(space, "facturation").data;
  const isVendor = side === "vendor";
  const group = isVendor ? "vendors" : "list";
  const isRefunds = list.filter === "refunds";
  const hasAccounts = useErpContext(space).data?.apps.includes("comptabilite") && rights?.accounting;
  const refresh = () =>
    Promise.all([list.refresh(), counts.refetch(), refreshed(offlineReviewKey(space, "invoice_payment"))]);
  const query = new URLSearchParams({ ...(isVendor && { side }), ...(isRefunds && { type: "avoir" }) });
  return (
    <ListScreen
      list={{ ...list, refresh }}
      texts={`erp.facturation.${group}`}
      icon={ReceiptText}
      counts={counts.data}
      holds={({ body }) => ((body as { side?: string }).side === "vendor") === isVendor}
      top={!isVendor && <OfflineReviewRow space={space} />}
      actions={
        hasAccounts && (
          <IconButton
            icon={BookOpenCheck}
            label={t("list.accounting")}
            onPress={() => openScreen(`/erp/${space}/facturation/comptabilite`)}
          />
        )
      }
      create={rights?.create && { to: `/erp/${space}/facturation/nouveau?${query}` }}
      words={{
        new: t(isRefunds ? `${group}.newRefund` : `${group}.new`),
        queuedTitle: t("list.queuedTitle"),
        queuedLead: t(isVendor ? "list.queuedLeadVendor" : "list.queuedLead"),
      }}
    >
      {(invoice) => <InvoiceRow space={space} invoice={invoice} />}
    </ListScreen>
  );
}
