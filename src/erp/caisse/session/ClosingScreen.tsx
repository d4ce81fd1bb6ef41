import Check from "lucide-react-native/icons/check";
import Lock from "lucide-react-native/icons/lock";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { CaisseSession } from "@/contract/caisse";
import { leaveScreen, StateScreen } from "@/erp/framework";
import { Button } from "@/ui/Button";
import { Screen } from "@/ui/Screen";
import { useCaisseConfig, useCaisseSession } from "../data";
import { useCaisseParams } from "../useCaisseParams";
import { ClosingForm } from "./ClosingForm";
import { MissingTickets } from "./ClosingNotices";
import { ClosingSlip } from "./ClosingSlip";

/** Counts the drawer and closes the register's session; then shows it closed. */
export function ClosingScreen() {
  const t = useTranslations("erp.caisse.close");
  const { space, configId } = useCaisseParams();
  const register = useCaisseConfig(space, configId);
  // From the first try on, the screen stays with its session: it may turn out closed although the answer was lost.
  const [tried, setTried] = useState<number>();
  const { session } = register.data ?? {};
  const id = tried ?? (session?.state === "closed" ? undefined : session?.id);
  const query = useCaisseSession(space, id, true); // others sell in it too, and the drawer is compared with it
  const { data } = query;

  if (!register.data) return <StateScreen query={register} title={t("title")} rows={4} />;
  if (!id || (data?.state === "closed" && !tried))
    return <StateScreen title={t("title")} eyebrow={register.data.name} closed={{ icon: Lock, title: t("closed") }} />;
  if (!data) return <StateScreen query={query} title={t("title")} eyebrow={register.data.name} rows={4} />;
  if (data.state === "closed") return <Closed space={space} configId={configId} session={data} />;
  return <ClosingForm space={space} register={register.data} session={data} onTry={() => setTried(id)} />;
}

type ClosedProps = { space: string; configId: number; session: CaisseSession };

function Closed({ space, configId, session }: ClosedProps) {
  const t = useTranslations("erp.caisse.close");
  const leave = () => leaveScreen(`/erp/${space}/caisse/${configId}`);
  return (
    <Screen
      back={leave}
      title={t("closed")}
      eyebrow={session.config.name}
      lead={t("closedLead")}
      footer={<Button size="xl" icon={Check} label={t("done")} onPress={leave} />}
    >
      <MissingTickets session={session} />
      <ClosingSlip space={space} session={session} counted={session.countedCash?.amount ?? null} />
    </Screen>
  );
}
