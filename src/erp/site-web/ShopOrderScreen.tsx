import Mail from "lucide-react-native/icons/mail";
import Phone from "lucide-react-native/icons/phone";
import Share2 from "lucide-react-native/icons/share-2";
import { useTranslations } from "use-intl";
import type { Money } from "@/contract/fields";
import type { ShopOrder, ShopOrderLine } from "@/contract/siteWeb";
import { dayOf, useDates } from "@/core/dates";
import {
  openOutside,
  RecordScreen,
  RowGroup,
  StateScreen,
  useErpContext,
  useRecord,
  useSharePdf,
} from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { StatusPill } from "@/ui/StatusPill";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipNote, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { bareUrl, shopOrderKey, useShopOrderStatus, useSiteOverview } from "./data";

const REPORT = "sale.report_saleorder";
const PLAIN_UNITS = ["Unité", "Unité(s)", "Unités", "Unit", "Unit(s)", "Units"]; // as the space's ERP names a piece

export function ShopOrderScreen() {
  const t = useTranslations("erp.site-web.slip");
  const record = useRecord<ShopOrder>("shopOrder");
  const pdf = useSharePdf(record.space);
  const order = record.data;
  if (!order) return <StateScreen record={record} label={t("kind")} rows={5} />;
  const { id, reference, customerPhone: phone, customerEmail: email } = order;
  return (
    <RecordScreen
      record={record}
      label={t("kind")}
      needsNetworkLabel={t("offline")}
      actions={[
        {
          key: "share",
          label: t("share"),
          icon: Share2,
          network: "required",
          loading: pdf.busy,
          onPress: () => pdf.share(REPORT, id, reference),
        },
      ]}
    >
      <OrderSlip space={record.space} order={order} />
      <RowGroup title={t("contact")}>
        {phone && (
          <ListRow
            icon={Phone}
            title={phone}
            subtitle={t("call")}
            accessibilityRole="link"
            onPress={() => openOutside("tel", phone)}
          />
        )}
        {email && (
          <ListRow
            icon={Mail}
            title={email}
            subtitle={t("write")}
            accessibilityRole="link"
            onPress={() => openOutside("mailto", email)}
          />
        )}
      </RowGroup>
    </RecordScreen>
  );
}

function OrderSlip({ space, order }: { space: string; order: ShopOrder }) {
  const t = useTranslations("erp.site-web.slip");
  const dates = useDates();
  const { format } = useMoneyFormat();
  const company = useErpContext(space).data?.company;
  const site = useSiteOverview(space).data?.sites[0];
  const status = useShopOrderStatus()(order);
  const { reference, customer, customerCity, customerReference, website, date, lines, untaxed, tax, total } = order;
  const sum = ({ amount, currency }: Money) => format(amount, currency);
  return (
    <Slip accessibilityLabel={t("label", { reference, customer, total: sum(total) })}>
      <SlipHeader
        kind={t("kind")}
        reference={reference}
        issuer={company?.name ?? website}
        issuerDetail={site ? bareUrl(site.url) : website}
      />
      <SlipDivider />
      <SlipFields>
        <SlipFieldStack>
          <SlipField label={t("customer")} value={customer || "—"} />
          {customerCity && <SlipField label={t("city")} value={customerCity} />}
        </SlipFieldStack>
        <SlipFieldStack>
          <SlipField num label={t("date")} value={dates.short(date && dayOf(date))} />
          {customerReference && <SlipField mono label={t("customerRef")} value={customerReference} />}
        </SlipFieldStack>
      </SlipFields>
      <SlipDivider />
      <SlipSection title={t("items")}>
        {lines.map((line) => (
          <Item key={line.id} line={line} />
        ))}
        {!lines.length && <SlipNote>{t("noItems")}</SlipNote>}
      </SlipSection>
      <SlipDivider />
      <SlipSection>
        <LeaderRow muted label={t("untaxed")} value={sum(untaxed)} />
        <LeaderRow muted label={t("tax")} value={sum(tax)} />
      </SlipSection>
      <SlipDivider solid />
      <SlipTotal
        label={t("total")}
        {...total}
        caption={
          company?.cdfRate && total.currency === "USD" ? t("rate", { rate: format(company.cdfRate, "CDF") }) : undefined
        }
        status={
          <StatusPill label={status.label} tone={shopOrderKey(order) === "toInvoice" ? "attention" : status.tone} />
        }
      />
    </Slip>
  );
}

function Item({ line }: { line: ShopOrderLine }) {
  const t = useTranslations("erp.site-web.slip");
  const { format, number } = useMoneyFormat();
  const { label, quantity, unit, unitPrice, subtotal } = line;
  const price = format(unitPrice.amount, unitPrice.currency);
  return (
    <LeaderRow
      label={label}
      quantity={number(quantity)}
      value={format(subtotal.amount, subtotal.currency)}
      detail={!unit || PLAIN_UNITS.includes(unit) ? t("each", { price }) : t("perUnit", { price, unit })}
    />
  );
}
