import Send from "lucide-react-native/icons/send";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { REQUEST_TOPICS } from "@/contract/requests";
import { KeepTyped } from "@/erp/framework/form/KeepTyped";
import { useConnectivity } from "@/offline/connectivity";
import { useErrorMessage } from "@/plateforme/errors";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { Field, type FieldProps } from "@/ui/Field";
import { FieldFrame } from "@/ui/FieldFrame";
import { Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useReveal } from "@/ui/useReveal";
import { RequestReceipt } from "./RequestReceipt";
import { useSpecificRequest } from "./useSpecificRequest";

/** Asks the platform's team for work made to measure. Open to everybody. */
export function SpecificRequest() {
  const t = useTranslations("request");
  const own = useTranslations("erp.plateforme.request");
  const errorMessage = useErrorMessage();
  const { online } = useConnectivity();
  const { scrollRef, spot, reveal } = useReveal();
  const { values, set, errors, message, isSending, sent, send, again } = useSpecificRequest(reveal);
  if (sent) return <RequestReceipt request={sent} onAgain={again} />;

  const errorOf = (name: string) => errors[name] && errorMessage(errors[name]);
  const field = (name: Exclude<keyof typeof values, "topic">, maxLength: number): FieldProps => ({
    label: t(name),
    value: values[name],
    onChangeText: (text) => set(name, text),
    editable: !isSending, // what is typed now would not be sent
    maxLength,
    error: errorOf(name),
  });
  return (
    <Screen
      back
      eyebrow={own("eyebrow")}
      title={t("title")}
      lead={t("lead")}
      scrollRef={scrollRef}
      footer={
        <>
          {message && (
            <T variant="small" color={colors.danger} role="alert">
              {message}
            </T>
          )}
          <Button
            label={t(isSending ? "sending" : "submit")}
            icon={Send}
            loading={isSending}
            disabled={!online}
            onPress={send}
          />
          {!online && (
            <T variant="caption" color={colors.mutedForeground} style={styles.centred}>
              {own("offline")}
            </T>
          )}
        </>
      }
    >
      <KeepTyped typed={!!values.message.trim() && !isSending} />
      <View {...spot("topic")}>
        <FieldFrame label={t("topic")} error={errorOf("topic")}>
          <View role="radiogroup" aria-label={t("topic")} style={styles.chips}>
            {REQUEST_TOPICS.map((topic) => (
              <Chip
                key={topic}
                label={t(`topics.${topic}`)}
                selected={values.topic === topic}
                onPress={() => set("topic", topic)}
              />
            ))}
          </View>
        </FieldFrame>
      </View>
      <View {...spot("activity")}>
        <Field {...field("activity", 80)} placeholder={t("activityPlaceholder")} />
      </View>
      <View {...spot("message")}>
        <Field {...field("message", 2000)} placeholder={t("messagePlaceholder")} hint={own("messageHint")} multiline />
      </View>
      <Section title={t("contact")} description={t("contactHint")} style={styles.contact}>
        <View {...spot("name")}>
          <Field {...field("name", 80)} autoComplete="name" />
        </View>
        <Field {...field("company", 80)} autoComplete="organization" />
        <Field {...field("city", 60)} />
        <View {...spot("email")}>
          <Field {...field("email", 120)} keyboardType="email-address" autoCapitalize="none" autoComplete="email" />
        </View>
        <View {...spot("phone")}>
          <Field {...field("phone", 20)} keyboardType="phone-pad" autoComplete="tel" placeholder="+243 …" mono />
        </View>
      </Section>
    </Screen>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  contact: { gap: spacing.lg },
  centred: { textAlign: "center" },
});
