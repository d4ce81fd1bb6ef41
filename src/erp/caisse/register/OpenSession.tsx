import type { UseQueryResult } from "@tanstack/react-query";
import ChartColumn from "lucide-react-native/icons/chart-column";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import Lock from "lucide-react-native/icons/lock";
import Receipt from "lucide-react-native/icons/receipt";
import ShoppingBag from "lucide-react-native/icons/shopping-bag";
import { useTranslations } from "use-intl";
import type { CaisseConfig, CaisseSession } from "@/contract/caisse";
import { openScreen, QueryState } from "@/erp/framework";
import { Kpi } from "@/ui/Kpi";
import { KpiGrid } from "@/ui/KpiGrid";
import { QuickAction, QuickActions } from "@/ui/QuickActions";
import { Section } from "@/ui/Section";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { caisseHref } from "../caisseHref";
import { PaymentTotals } from "../PaymentTotals";
import { useDrawer } from "../useDrawer";

type OpenSessionProps = { space: string; register: CaisseConfig; query: UseQueryResult<CaisseSession> };

/** A register that sells. Its actions come first: on a small phone, the figures would push them out of sight. */
export function OpenSession({ space, register, query }: OpenSessionProps) {
  const t = useTranslations("erp.caisse.hub");
  const { data: session } = query;
  return (
    <>
      <Section title={t("actions")}>
        <Actions space={space} register={register} />
      </Section>
      <Section title={t("sessionLabel")}>
        {session ? (
          <Figures space={space} register={register} session={session} />
        ) : (
          <QueryState query={query} rows={2} avatar={false} />
        )}
      </Section>
      <PaymentTotals title={t("payments")} payments={session?.payments ?? []} />
    </>
  );
}

function Figures({ space, register, session }: Omit<OpenSessionProps, "query"> & { session: CaisseSession }) {
  const t = useTranslations("erp.caisse.hub");
  const { number } = useMoneyFormat();
  const { total, orderCount, cashControl, expectedCash, draftCount } = useDrawer(space, session).session;
  return (
    <KpiGrid>
      <Kpi label={t("sales")} money={total} />
      <Kpi label={t("tickets")} value={number(orderCount)} caption={t("ticketsCaption")} />
      {cashControl && expectedCash && (
        <Kpi label={t("expectedCash")} money={expectedCash} caption={t("expectedCaption")} />
      )}
      {register.restaurant && (
        <Kpi
          label={t("waiting")}
          value={number(draftCount)}
          caption={t("waitingCaption", { count: draftCount })}
          onPress={() => openScreen(caisseHref.floor(space, register.id))}
        />
      )}
    </KpiGrid>
  );
}

/** Selling has a row of its own. */
function Actions({ space, register: { id, restaurant } }: Omit<OpenSessionProps, "query">) {
  const t = useTranslations("erp.caisse.hub");
  const sell = () => openScreen(caisseHref.sale(space, id));
  const seat = () => openScreen(caisseHref.floor(space, id));
  return (
    <>
      <QuickActions>
        {restaurant && <QuickAction primary icon={LayoutGrid} label={t("floorPlan")} onPress={seat} />}
        <QuickAction
          primary={!restaurant}
          icon={ShoppingBag}
          label={t(restaurant ? "counterSale" : "newSale")}
          onPress={sell}
        />
      </QuickActions>
      <QuickActions>
        <QuickAction icon={Receipt} label={t("orders")} onPress={() => openScreen(caisseHref.orders(space, id))} />
        <QuickAction icon={ChartColumn} label={t("dayBoard")} onPress={() => openScreen(caisseHref.day(space, id))} />
        <QuickAction icon={Lock} label={t("close")} onPress={() => openScreen(caisseHref.close(space, id))} />
      </QuickActions>
    </>
  );
}
