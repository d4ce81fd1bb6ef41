import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { quote } from "@/contract/catalogue";
import type { StartDraft } from "@/contract/draft";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "@/ui/Button";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { useChoicesText } from "./SummaryStep";

type FooterProps = {
  draft: StartDraft;
  message?: string;
  isLast: boolean;
  isCreating: boolean;
  onContinue: () => void;
  onCreate: () => void;
};

/** What the space would cost so far, and the way on. */
export function Footer({ draft, message, isLast, isCreating, onContinue, onCreate }: FooterProps) {
  const t = useTranslations("start.account");
  const offline = useTranslations("erp.plateforme.start")("offline");
  const next = useTranslations("common")("continue");
  const { online } = useConnectivity();
  return (
    <>
      {message && (
        <T variant="small" color={colors.danger} role="alert">
          {message}
        </T>
      )}
      {isLast ? (
        <Button
          label={t(isCreating ? "creating" : "create")}
          loading={isCreating}
          disabled={!online}
          onPress={onCreate}
        />
      ) : (
        <>
          <RunningTotal draft={draft} />
          <Button label={next} onPress={onContinue} />
        </>
      )}
      {isLast && !online && (
        <T variant="caption" color={colors.mutedForeground}>
          {offline}
        </T>
      )}
    </>
  );
}

/** Free with the Mirovia card; the catalogue's price stands beside it, struck out. */
function RunningTotal({ draft }: { draft: StartDraft }) {
  const t = useTranslations("common");
  const { format } = useMoneyFormat();
  const choices = useChoicesText(draft);
  const { monthlyUsd } = quote({ solution: draft.solution, apps: draft.picked });
  const free = format(0, "USD");
  return (
    <View {...asOne(`${say(choices, t("slip.mvOffer"), free)} ${t("perMonth")}`)} style={styles.total}>
      <T variant="small" numberOfLines={1} style={styles.text}>
        {choices}
      </T>
      {monthlyUsd > 0 && (
        <T variant="num" color={colors.mutedForeground} style={styles.struck}>
          {format(monthlyUsd, "USD")}
        </T>
      )}
      <T variant="num">{free}</T>
      <T variant="caption" color={colors.mutedForeground}>
        {t("perMonth")}
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  total: { flexDirection: "row", alignItems: "baseline", gap: spacing.sm },
  text: { flex: 1 },
  struck: { textDecorationLine: "line-through" },
});
