import { useLocalSearchParams } from "expo-router";
import Lock from "lucide-react-native/icons/lock";
import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { CaisseSessionRow } from "@/contract/caisse";
import { useDates } from "@/core/dates";
import { ListScreen, openScreen, useList } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { caisseHref } from "../caisseHref";
import { sessionList, useCaisseConfigs } from "../data";
import { RegisterChips } from "../RegisterChips";
import { useSessionStatus } from "../status";
import { intParam, useCaisseParams } from "../useCaisseParams";
import { useGapText } from "./useGapText";

/** Each time that a register was open. */
export function SessionsScreen() {
  const t = useTranslations("erp.caisse.all");
  const { space } = useCaisseParams();
  const { caisse } = useLocalSearchParams();
  const [register, setRegister] = useState(() => intParam(caisse));
  const configs = useCaisseConfigs(space).data;
  const list = useList(sessionList(space, register || null));
  return (
    <ListScreen
      list={list}
      texts="erp.caisse.sessions"
      words={{ eyebrow: t("eyebrow"), ...(register > 0 && { emptyBody: "" }) }}
      icon={Store}
      avatar
      readOnly
      chips={<RegisterChips configs={configs} value={register} onChange={setRegister} />}
    >
      {(session) => <SessionRow space={space} session={session} />}
    </ListScreen>
  );
}

function SessionRow({ space, session }: { space: string; session: CaisseSessionRow }) {
  const t = useTranslations("erp.caisse");
  const dates = useDates();
  const gapText = useGapText();
  const { format, cdf } = useMoneyFormat();
  const { id, name, state, config, userName, startAt, orderCount, difference, total } = session;
  const status = useSessionStatus()(state);
  return (
    <ListRow
      icon={state === "closed" ? Lock : Store}
      title={config.name}
      titleLines={2}
      subtitle={dots(
        dates.when(startAt),
        userName,
        t("close.orderCount", { count: orderCount }),
        difference && gapText(difference),
      )}
      subtitleLines={3}
      meta={name}
      value={format(total.amount, total.currency)}
      valueCaption={cdf(total)}
      valueCaptionMono
      pill={status.label}
      pillTone={status.tone}
      onPress={() => openScreen(caisseHref.session(space, id))}
    />
  );
}
