import Camera from "lucide-react-native/icons/camera";
import Check from "lucide-react-native/icons/check";
import { useState } from "react";
import { KeyboardAvoidingView, ScrollView, StatusBar, StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { colors, GUTTER, spacing } from "@/ui/theme";
import { ScannerBar } from "./ScannerBar";

type ManualEntryProps = { title: string; onSubmit: (code: string) => void; onCamera: () => void };

/** The code typed by hand, for a torn label or a dark shop. */
export function ManualEntry({ title, onSubmit, onCamera }: ManualEntryProps) {
  const t = useTranslations("app.socle.scanner");
  const [text, setText] = useState("");
  const code = text.trim();
  const submit = () => {
    if (code) onSubmit(code);
  };
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.screen}>
      <StatusBar barStyle="dark-content" />
      <ScannerBar title={title} />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
        <Field
          label={t("manualLabel")}
          hint={t("manualHint")}
          placeholder={t("manualPlaceholder")}
          value={text}
          onChangeText={setText}
          mono
          autoFocus
          autoCapitalize="none"
          autoCorrect={false}
          returnKeyType="done"
          onSubmitEditing={submit}
        />
        <Button label={t("validate")} icon={Check} disabled={!code} onPress={submit} />
        <Button label={t("backToCamera")} icon={Camera} variant="ghost" size="md" onPress={onCamera} />
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.background },
  body: {
    width: "100%",
    maxWidth: 720,
    alignSelf: "center",
    gap: spacing.lg,
    padding: GUTTER,
  },
});
