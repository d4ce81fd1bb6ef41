import BadgeCheck from "lucide-react-native/icons/badge-check";
import Check from "lucide-react-native/icons/check";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { MvFoundValue } from "@/contract/takeover";
import { Field } from "@/ui/Field";
import { StatusPill } from "@/ui/StatusPill";
import { colors, HIT, radius, spacing } from "@/ui/theme";

type LigneTrouveeProps = {
  valeur: MvFoundValue;
  saisie?: string;
  coche: boolean;
  onSaisie: (text: string) => void;
  onCoche: () => void;
};

/** One value that Mirovia has: taken or not, and as it was found or corrected. */
export function LigneTrouvee({ valeur, saisie, coche, onSaisie, onCoche }: LigneTrouveeProps) {
  const t = useTranslations("start.company.mv");
  const { champ, valeur: found, verifie, deduiteDe } = valeur;
  const text = saisie ?? found;
  const field = t(`fields.${champ}`);
  return (
    <View style={styles.row}>
      <Pressable
        role="checkbox"
        aria-checked={coche}
        aria-label={t("rowLabel", { field, value: text.trim() || "—" })}
        onPress={onCoche}
        style={styles.target}
      >
        <View style={[styles.box, coche && styles.ticked]}>
          {coche && <Check size={16} strokeWidth={3} color={colors.primaryForeground} aria-hidden />}
        </View>
      </Pressable>
      <Field
        label={field}
        labelAccessory={
          verifie ? (
            <StatusPill label={t("verified")} tone="success" icon={BadgeCheck} size="sm" />
          ) : (
            <StatusPill
              label={t(deduiteDe ? "proposed" : "declared")}
              tone={deduiteDe ? "info" : "neutral"}
              size="sm"
            />
          )
        }
        value={text}
        onChangeText={onSaisie}
        autoCorrect={false}
        maxLength={champ === "legalName" ? 160 : 80}
        hint={deduiteDe === "province" ? t("fromProvince") : undefined}
        style={!coche && styles.muted}
        containerStyle={styles.field}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "flex-start" },
  target: { width: HIT, height: HIT, marginTop: 26, marginLeft: -12, alignItems: "center", justifyContent: "center" },
  box: {
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.sm,
    borderWidth: 1.5,
    borderColor: colors.input,
  },
  ticked: { borderColor: colors.primary, backgroundColor: colors.primary },
  muted: { color: colors.mutedForeground },
  field: { flex: 1, paddingBottom: spacing.xs },
});
