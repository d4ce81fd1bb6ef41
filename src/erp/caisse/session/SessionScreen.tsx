import Receipt from "lucide-react-native/icons/receipt";
import { useTranslations } from "use-intl";
import type { CaisseSession } from "@/contract/caisse";
import { ListFallback, leaveScreen, StateScreen, useList, useRecord } from "@/erp/framework";
import { usePullRefresh } from "@/offline/reads";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { ListGroup } from "@/ui/ListGroup";
import { Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { sessionOrderList } from "../data";
import { OrderRow } from "../orders/OrderRow";
import { SessionSlip } from "./SessionSlip";

/** One session of a register, from its opening cash to its orders. */
export function SessionScreen() {
  const t = useTranslations("erp.caisse.sessions");
  const record = useRecord<CaisseSession>("registerSession");
  const { space, data: session, query } = record;
  const orders = useList({ ...sessionOrderList(space, session?.id), filterIn: false });
  const pull = usePullRefresh(() => Promise.all([query.refetch(), orders.refresh()]));
  if (!session) return <StateScreen record={record} label={t("label")} />;
  const { openingNotes, closingNotes } = session;
  return (
    <Screen
      back={() => leaveScreen(record.list)}
      title={session.name}
      eyebrow={session.config.name}
      lead={t("openedBy", { user: session.userName })}
      {...pull}
    >
      <SessionSlip space={space} session={session} />
      {(openingNotes || closingNotes) && (
        <Section title={t("notes")}>
          <Card>
            <Note label={t("openingNote")} text={openingNotes} />
            <Note label={t("closingNote")} text={closingNotes} />
          </Card>
        </Section>
      )}
      <Section title={t("ordersTitle")}>
        {orders.query.hasPreviousPage && ( // a long list drops its first pages
          <Button variant="neutral" size="md" label={t("moreOrders")} onPress={orders.loadPrevious} />
        )}
        {orders.items.length > 0 ? (
          <ListGroup>
            {orders.items.map((order) => (
              <OrderRow key={order.id} space={space} order={order} />
            ))}
          </ListGroup>
        ) : (
          <ListFallback query={orders.query} rows={3} avatar={false} empty={{ icon: Receipt, title: t("noOrders") }} />
        )}
        {orders.hasMore && (
          <Button
            variant="neutral"
            size="md"
            label={t("moreOrders")}
            loading={orders.query.isFetchingNextPage}
            onPress={orders.loadMore}
          />
        )}
      </Section>
    </Screen>
  );
}

function Note({ label, text }: { label: string; text: string | null }) {
  if (!text) return null;
  return (
    <>
      <T variant="caption" color={colors.mutedForeground}>
        {label}
      </T>
      <T variant="small">{text}</T>
    </>
  );
}
