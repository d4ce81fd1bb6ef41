import { useTranslations } from "use-intl";
import type { InvoiceSide } from "@/contract/facturation";
import { type ProductSource, purchaseProducts, useErpContext, useSalesCatalog } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";

export type Pricing = { vendor?: number; currency: string; cdfRate?: number | null };
type InvoiceProducts = {
  source: ProductSource;
  note?: string; // why there is nothing to choose from
};

/** What an invoice's lines are filled with: the sales catalogue, or what the vendor sells. */
export function useInvoiceProducts(space: string, side: InvoiceSide, pricing: Pricing): InvoiceProducts {
  const t = useTranslations("erp.facturation.new");
  const sales = useTranslations("erp.ventes.new");
  const { online } = useConnectivity();
  const isVendor = side === "vendor";
  const { source, isUnseen } = useSalesCatalog(space, { when: !isVendor, ...pricing });
  if (isVendor)
    return { source: purchaseProducts(space, pricing), note: online ? undefined : t("vendorProductsOffline") };
  return { source, note: isUnseen ? sales("catalogOffline") : undefined };
}

/** What a new document's amounts are in: customers pay in the catalogue's currency. */
export function useUsualCurrency(space: string, side: InvoiceSide): string {
  const company = useErpContext(space).data?.company.currency ?? "USD";
  return useSalesCatalog(space, { when: side === "customer" }).currency ?? company;
}
