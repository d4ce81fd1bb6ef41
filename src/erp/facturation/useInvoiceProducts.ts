import { useTranslations } from "use-intl";
import type { PurchaseProduct } from "@/contract/achats";
import type { InvoiceSide } from "@/contract/facturation";
import type { Money } from "@/contract/fields";
import { type LineProduct, type ProductSource, useErpContext, useSalesCatalog } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { queryClient } from "@/offline/queryClient";
import { erpRead } from "@/offline/reads";

const FRESH = 60_000; // milliseconds

type Buying = { vendor?: number; currency: string; cdfRate?: number | null };
type InvoiceProducts = {
  source: ProductSource;
  note?: string; // why there is nothing to choose from
};

/** What an invoice's lines are filled with: the sales catalogue, or what the vendor sells. */
export function useInvoiceProducts(space: string, side: InvoiceSide, buying: Buying): InvoiceProducts {
  const t = useTranslations("erp.facturation.new");
  const sales = useTranslations("erp.ventes.new");
  const { online } = useConnectivity();
  const isVendor = side === "vendor";
  const { source, isUnseen } = useSalesCatalog(space, !isVendor);
  if (isVendor) return { source: purchaseSource(space, buying), note: online ? undefined : t("vendorProductsOffline") };
  return { source, note: isUnseen ? sales("catalogOffline") : undefined };
}

/** What a new document's amounts are in: customers pay in the catalogue's currency. */
export function useUsualCurrency(space: string, side: InvoiceSide): string {
  const company = useErpContext(space).data?.company.currency ?? "USD";
  return useSalesCatalog(space, side === "customer").currency ?? company;
}

function purchaseSource(space: string, { vendor, currency, cdfRate }: Buying): ProductSource {
  const lineProduct = (product: PurchaseProduct): LineProduct => ({
    id: product.id,
    label: product.name,
    code: product.code ?? undefined,
    barcode: product.barcode ?? undefined,
    price: priceIn(currency, product.price, cdfRate),
    uom: null,
    uomLabel: product.uom ?? undefined,
    taxPercent: 0,
  });
  return {
    of: `${vendor ?? 0} ${currency} ${cdfRate ?? 0}`,
    search: async (q) => {
      const found = await queryClient.fetchQuery(
        erpRead<PurchaseProduct[]>(space, ["achats", "products", q, vendor ?? null], "achats/products", {
          params: { q, vendor },
          fresh: FRESH,
          persist: false,
        }) as Parameters<typeof queryClient.fetchQuery<PurchaseProduct[]>>[0],
      );
      return found.map(lineProduct);
    },
  };
}

/** Between dollars and francs at the company's rate. Any other price has to be typed: it comes as 0. */
export function priceIn(currency: string, { amount, currency: own }: Money, cdfRate?: number | null): number {
  if (own === currency) return amount;
  if (!cdfRate) return 0;
  if (own === "USD" && currency === "CDF") return Math.round(amount * cdfRate);
  return own === "CDF" && currency === "USD" ? Math.round((amount / cdfRate) * 100) / 100 : 0;
}
