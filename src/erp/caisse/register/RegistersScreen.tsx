import { Redirect } from "expo-router";
import Store from "lucide-react-native/icons/store";
import Utensils from "lucide-react-native/icons/utensils";
import { useTranslations } from "use-intl";
import type { CaisseConfig, CaisseSessionState } from "@/contract/caisse";
import { openScreen, QueryState } from "@/erp/framework";
import { usePullRefresh } from "@/offline/reads";
import { EmptyState } from "@/ui/EmptyState";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { dots } from "@/ui/say";
import type { Tone } from "@/ui/theme";
import { caisseHref } from "../caisseHref";
import { useCaisseConfigs } from "../data";
import { useCaisseParams } from "../useCaisseParams";
import { useDayTime } from "../useDayTime";

export const registerIcon = ({ restaurant }: Pick<CaisseConfig, "restaurant">) => (restaurant ? Utensils : Store);

/** The registers of the space; where there is one only, that one at once. */
export function RegistersScreen() {
  const t = useTranslations("erp.caisse.registers");
  const { space } = useCaisseParams();
  const query = useCaisseConfigs(space);
  const pull = usePullRefresh(query.refetch);
  const { data: registers } = query;
  if (registers?.length === 1) return <Redirect href={caisseHref.hub(space, registers[0]!.id)} />;
  return (
    <Screen back title={t("title")} titleSize="lg" eyebrow={t("eyebrow")} lead={t("lead")} {...pull}>
      <OfflineBanner readOnly />
      <QueryState query={query} rows={2} />
      {registers?.length === 0 && <EmptyState icon={Store} title={t("emptyTitle")} body={t("emptyBody")} />}
      {!!registers?.length && (
        <ListGroup>
          {registers.map((register) => (
            <RegisterRow key={register.id} space={space} register={register} />
          ))}
        </ListGroup>
      )}
    </Screen>
  );
}

const LOOKS = {
  opened: { text: "sessions.states.opened", tone: "success" }, // by whom and since when stands beside it
  opening_control: { text: "registers.opening", tone: "attention" },
  closing_control: { text: "registers.closing", tone: "attention" },
  closed: { text: "registers.closed", tone: "neutral" },
} as const satisfies Record<CaisseSessionState, { text: string; tone: Tone }>;

function RegisterRow({ space, register }: { space: string; register: CaisseConfig }) {
  const t = useTranslations("erp.caisse");
  const { id, name, restaurant, session } = register;
  const { state = "closed", userName: user = "", startAt } = session ?? {};
  const { time } = useDayTime()(startAt);
  const look: (typeof LOOKS)[CaisseSessionState] | undefined = LOOKS[state]; // a newer platform may have other states
  return (
    <ListRow
      icon={registerIcon(register)}
      title={name}
      titleLines={2}
      subtitle={dots(
        t(restaurant ? "registers.restaurant" : "registers.shop"),
        state === "opened" && startAt && t("registers.openSince", { user, time }),
      )}
      subtitleLines={0}
      meta={state === "closed" ? undefined : session?.name}
      pill={look ? t(look.text) : state}
      pillTone={look?.tone}
      onPress={() => openScreen(caisseHref.hub(space, id))}
    />
  );
}
