import Constants from "expo-constants";
import LogOut from "lucide-react-native/icons/log-out";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import { useAuth } from "@/core/auth";
import { useErrorText } from "@/core/errorText";
import { useConnectivity } from "@/offline/connectivity";
import { countDirect } from "@/offline/outbox/phoneOutbox";
import { isStoppedSale } from "@/offline/outbox/records";
import { useLockedCount, useMoneyOnItsWay, useOutbox } from "@/offline/outbox/useOutbox";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { countUnsoldCarts } from "./unsoldCarts";

/** The way out, closed while money still has to leave this phone. */
export function SessionSection() {
  const t = useTranslations("app.ui.account");
  const { signOut, principalKey } = useAuth();
  const errorText = useErrorText();
  const { online } = useConnectivity();
  const { pending, failed, inflight } = useOutbox();
  const moneyOnItsWay = useMoneyOnItsWay();
  const moneyKept = useLockedCount();
  const [isAsking, setAsking] = useState(false);
  const [unsold, setUnsold] = useState(0);
  const [direct, setDirect] = useState(0); // not in the queue yet
  const ask = async () => {
    setUnsold(principalKey ? await countUnsoldCarts(principalKey) : 0);
    setDirect(countDirect());
    setAsking(true);
  };
  const unconfirmed = pending + failed.length + direct;
  const refusal = moneyOnItsWay > 0 ? t("signOutLocked", { count: moneyOnItsWay }) : undefined;
  const stopped = inflight.filter(isStoppedSale);
  const isAllKept = moneyKept > 0 || stopped.length > 0; // beside money, other writes stay too
  const consequences = [
    t("signOutBody"),
    moneyKept > 0 && t("signOutLockedKept", { count: moneyKept }),
    ...stopped.map(({ label, outcome }) =>
      t("saleStopped", { label, reason: errorText(outcome.error, { storedMessage: true }) }),
    ),
    unsold > 0 && t("signOutUnsold", { count: unsold }),
    !isAllKept && unconfirmed > 0 && t("signOutPending", { count: unconfirmed }),
    !online && t("signOutOffline"),
  ];
  return (
    <Section title={t("session")}>
      <ListGroup>
        <ListRow
          icon={LogOut}
          iconTone="danger"
          title={t("signOut")}
          subtitle={refusal}
          subtitleLines={0} // all of it
          destructive
          chevron={false}
          onPress={() => (refusal ? toast.show({ message: refusal, tone: "danger", about: "signOut" }) : void ask())}
        />
      </ListGroup>
      <T variant="monoSmall" color={colors.mutedForeground} style={styles.version}>
        {t("version", { version: Constants.expoConfig?.version ?? "—" })}
      </T>
      <ConfirmSheet
        visible={isAsking}
        onClose={() => setAsking(false)}
        title={t("signOutTitle")}
        message={consequences.filter(Boolean).join(" ")}
        confirmLabel={t("signOut")}
        tone="danger"
        onConfirm={signOut}
      />
    </Section>
  );
}

const styles = StyleSheet.create({ version: { textAlign: "center", paddingTop: 8 } });
