import ExternalLink from "lucide-react-native/icons/external-link";
import Globe from "lucide-react-native/icons/globe";
import Lock from "lucide-react-native/icons/lock";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { SHOP_ORDER_FILTERS, SiteOverview } from "@/contract/siteWeb";
import { openPage, openScreen, QueryState, useCompanyName, useSpace } from "@/erp/framework";
import { usePullRefresh } from "@/offline/reads";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Kpi } from "@/ui/Kpi";
import { KpiGrid } from "@/ui/KpiGrid";
import { ListGroup } from "@/ui/ListGroup";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { bareUrl, useSiteOverview } from "./data";
import { PageRow } from "./PageRow";
import { ShopOrderRow } from "./ShopOrderRow";

/** The space's website and web shop at a glance. */
export function SiteWebScreen() {
  const t = useTranslations("erp.site-web");
  const space = useSpace();
  const company = useCompanyName(space);
  const overview = useSiteOverview(space);
  const { refreshing, onRefresh } = usePullRefresh(overview.refetch);
  const { sites = [], shop, pages } = overview.data ?? {};
  return (
    <Screen
      back
      title={t("title")}
      titleSize="lg"
      eyebrow={company}
      lead={sites[0]?.name}
      refreshing={refreshing}
      onRefresh={onRefresh}
    >
      <OfflineBanner readOnly />
      <QueryState query={overview} />
      {sites.map((site) => (
        <SiteCard key={site.id} url={site.url} />
      ))}
      {shop && shop.access !== "not_installed" && <Shop space={space} shop={shop} />}
      {pages && <Pages space={space} pages={pages} />}
    </Screen>
  );
}

function SiteCard({ url }: { url: string }) {
  const t = useTranslations("erp.site-web.site");
  return (
    <Card padding="lg">
      <View style={styles.site}>
        <View style={styles.tile} aria-hidden>
          <Globe size={iconSize.lg} strokeWidth={ICON_STROKE} color={colors.primary} />
        </View>
        <View style={styles.address}>
          <T variant="overline" color={colors.mutedForeground}>
            {t("label")}
          </T>
          <T variant="mono" color={colors.primary} selectable numberOfLines={2}>
            {bareUrl(url)}
          </T>
        </View>
      </View>
      <Button variant="outline" icon={ExternalLink} label={t("open")} onPress={() => openPage(url)} />
    </Card>
  );
}

function Shop({ space, shop }: { space: string; shop: SiteOverview["shop"] }) {
  const t = useTranslations("erp.site-web");
  const { access, orders, carts, toInvoice, recent } = shop;
  const open = (filtre: (typeof SHOP_ORDER_FILTERS)[number]) =>
    openScreen(`/erp/${space}/site-web/commandes?filtre=${filtre}`);
  if (access === "forbidden")
    return (
      <Section title={t("shop.title")}>
        <Restricted text={t("shop.forbidden")} />
      </Section>
    );
  return (
    <Section title={t("shop.title")} action={{ label: t("seeAll"), onPress: () => open("all") }}>
      <KpiGrid>
        <Kpi label={t("shop.orders")} value={String(orders)} onPress={() => open("orders")} />
        <Kpi
          label={t("shop.carts")}
          value={String(carts)}
          caption={t("shop.cartsCaption")}
          onPress={() => open("carts")}
        />
        <Kpi
          label={t("shop.toInvoice")}
          value={String(toInvoice)}
          pill={toInvoice > 0 ? t("shop.toInvoicePill") : undefined}
          onPress={() => openScreen(`/erp/${space}/ventes?filtre=to_invoice`)}
        />
      </KpiGrid>
      {recent.length ? (
        <ListGroup>
          {recent.map((order) => (
            <ShopOrderRow key={order.id} space={space} order={order} />
          ))}
        </ListGroup>
      ) : (
        <Note text={t("shop.none")} />
      )}
    </Section>
  );
}

function Pages({ space, pages }: { space: string; pages: SiteOverview["pages"] }) {
  const t = useTranslations("erp.site-web");
  const { access, published, recent } = pages;
  if (access === "forbidden")
    return (
      <Section title={t("pages.titlePlain")}>
        <Restricted text={t("pages.forbidden")} />
      </Section>
    );
  return (
    <Section
      title={t("pages.title", { count: published })}
      action={{ label: t("seeAll"), onPress: () => openScreen(`/erp/${space}/site-web/pages`) }}
    >
      {recent.length ? (
        <ListGroup>
          {recent.map((page) => (
            <PageRow key={page.id} page={page} />
          ))}
        </ListGroup>
      ) : (
        <Note text={t("pages.none")} />
      )}
    </Section>
  );
}

/** In place of what the person has no right to see. */
const Restricted = ({ text }: { text: string }) => (
  <View style={styles.restricted}>
    <Lock size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.inkSoft} aria-hidden />
    <T variant="small" color={colors.inkSoft} style={styles.text}>
      {text}
    </T>
  </View>
);

const Note = ({ text }: { text: string }) => (
  <T variant="small" color={colors.mutedForeground} style={styles.note}>
    {text}
  </T>
);

const styles = StyleSheet.create({
  site: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  tile: {
    width: 48,
    height: 48,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.xl,
    borderCurve: "continuous",
    backgroundColor: colors.tile,
  },
  address: { flex: 1, minWidth: 0, gap: spacing.xxs },
  restricted: {
    flexDirection: "row",
    gap: spacing.md,
    padding: spacing.lg,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.xl,
    borderCurve: "continuous",
    backgroundColor: colors.muted,
  },
  text: { flex: 1 },
  note: { paddingHorizontal: spacing.xs },
});
