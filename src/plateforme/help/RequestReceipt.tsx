import RotateCcw from "lucide-react-native/icons/rotate-ccw";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useDates } from "@/core/dates";
import { Button } from "@/ui/Button";
import { goBack, Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { StatusPill } from "@/ui/StatusPill";
import { Slip, SlipDivider, SlipNote } from "@/ui/slip/Slip";
import { SlipField, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import type { SentRequest } from "./useSpecificRequest";

const STEPS = ["study", "call", "offer"] as const;

export function RequestReceipt({ request, onAgain }: { request: SentRequest; onAgain: () => void }) {
  const { reference, topic, activity } = request;
  const t = useTranslations("request");
  const own = useTranslations("erp.plateforme.request");
  const date = useDates().short(Date.now());
  return (
    <Screen
      back
      eyebrow={own("eyebrow")}
      title={t("sent.title")}
      footer={
        <>
          <Button label={own("done")} onPress={goBack} />
          <Button label={t("sent.another")} icon={RotateCcw} variant="neutral" size="md" onPress={onAgain} />
        </>
      }
    >
      <Slip accessibilityLabel={`${own("kind")} ${reference}`}>
        <SlipHeader kind={own("kind")} reference={reference} date={date} />
        <SlipDivider />
        <SlipFields>
          <SlipField label={t("topic")} value={t(`topics.${topic}`)} />
          <SlipField label={t("activity")} value={activity} />
        </SlipFields>
        <SlipDivider />
        <SlipNote>{t("sent.body", { reference })}</SlipNote>
        <StatusPill label={own("received")} tone="success" />
      </Slip>
      <Section title={t("how.title")} style={styles.steps}>
        {STEPS.map((step, index) => (
          <View key={step} style={styles.step}>
            <View style={styles.number}>
              <T variant="smallStrong" color={colors.primary}>
                {index + 1}
              </T>
            </View>
            <T style={styles.text}>{t(`how.${step}`)}</T>
          </View>
        ))}
      </Section>
    </Screen>
  );
}

const styles = StyleSheet.create({
  steps: { gap: spacing.md },
  step: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  number: {
    width: 28,
    height: 28,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 14,
    backgroundColor: colors.secondary,
  },
  text: { flex: 1 },
});
