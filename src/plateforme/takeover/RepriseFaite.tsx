import CircleCheck from "lucide-react-native/icons/circle-check";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { StyleSheet, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import { lignesReprises, type TakeoverSummary } from "@/contract/takeoverRules";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { asOne, dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { Remarque } from "./parts";

type RepriseFaiteProps = { resultat: TakeoverSummary; onAgain?: () => void; onRemove: () => void; notice?: string };

/** The company data that the form holds. */
export function RepriseFaite({ resultat, onAgain, onRemove, notice }: RepriseFaiteProps) {
  const t = useTranslations("start.company.mv");
  const origin = useTranslations("erp.plateforme.start.mv.provenance");
  const format = useFormatter();
  const { reprise, provenance, confirmeeLe } = resultat;
  const date = confirmeeLe && format.dateTime(Date.parse(confirmeeLe), { dateStyle: "medium", timeStyle: "short" });
  const caption = dots(
    provenance && provenance !== "mv_confirmee" && origin(provenance),
    date && t("done.confirmedOn", { date }),
  );
  return (
    <Card aria-live="polite">
      <View style={styles.head}>
        <CircleCheck size={iconSize.lg} strokeWidth={ICON_STROKE} color={colors.success} aria-hidden />
        <T variant="heading" role="heading" aria-level={2} style={styles.value}>
          {t("done.title")}
        </T>
      </View>
      {caption !== "" && (
        <T variant="caption" color={colors.mutedForeground}>
          {caption}
        </T>
      )}
      {lignesReprises(reprise).map(({ champ, valeur }) => {
        const field = t(`fields.${champ}`);
        return (
          <View key={champ} {...asOne(t("done.row", { field, value: valeur }))} style={styles.row}>
            <T variant="small" color={colors.mutedForeground}>
              {field}
            </T>
            <T variant="smallStrong" style={[styles.value, styles.end]}>
              {valeur}
            </T>
          </View>
        );
      })}
      <T variant="caption" color={colors.mutedForeground}>
        {t("done.editable")}
      </T>
      {notice && <Remarque>{notice}</Remarque>}
      <View style={styles.actions}>
        {onAgain && <Button label={t("done.again")} icon={RefreshCw} variant="ghost" size="md" onPress={onAgain} />}
        <Button label={t("remove")} variant="ghost" size="md" onPress={onRemove} />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  row: { flexDirection: "row", gap: spacing.md },
  value: { flex: 1 },
  end: { textAlign: "right" },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
});
