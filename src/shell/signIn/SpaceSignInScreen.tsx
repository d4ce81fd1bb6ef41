import Eye from "lucide-react-native/icons/eye";
import EyeOff from "lucide-react-native/icons/eye-off";
import { useState } from "react";
import { Pressable, StyleSheet, type TextInputProps, View } from "react-native";
import { useTranslations } from "use-intl";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { AlertNote } from "@/ui/AlertNote";
import { Button } from "@/ui/Button";
import { Field, type FieldProps } from "@/ui/Field";
import { IconButton } from "@/ui/IconButton";
import { Screen } from "@/ui/Screen";
import { T } from "@/ui/T";
import { colors, HIT, radius } from "@/ui/theme";
import { useReveal } from "@/ui/useReveal";
import { SignInAlert } from "./SignInAlert";
import { useAccountSignIn } from "./useAccountSignIn";
import { SIGN_IN_FIELDS, type SignInField, useSpaceSignIn } from "./useSpaceSignIn";

const AS_TYPED = { autoCapitalize: "none", autoCorrect: false } satisfies TextInputProps;
const INPUTS: Record<SignInField, Omit<FieldProps, "label">> = {
  space: { ...AS_TYPED, mono: true, suffix: `.${SPACE_DOMAIN}`, autoComplete: "off", keyboardType: "url" },
  login: { ...AS_TYPED, autoComplete: "username", keyboardType: "email-address" },
  password: { ...AS_TYPED, autoComplete: "current-password", returnKeyType: "go" },
};

export function SpaceSignInScreen() {
  const t = useTranslations("app.ui.login");
  const tCommon = useTranslations("app.ui.common");
  const form = useSpaceSignIn();
  const account = useAccountSignIn();
  const [isShown, setShown] = useState(false);
  const { scrollRef, spot, reveal } = useReveal(); // the failure may lie below the fold: large text, an open keyboard
  const send = () => {
    if (!account.running) void form.submit();
  };
  const texts: Record<SignInField, Partial<FieldProps>> = {
    space: { hint: t("spaceHint"), placeholder: t("spacePlaceholder") },
    login: { placeholder: t("loginPlaceholder") },
    password: {
      hint: t("passwordHint"),
      secureTextEntry: !isShown,
      trailing: (
        <IconButton
          icon={isShown ? EyeOff : Eye}
          label={tCommon(isShown ? "hidePassword" : "showPassword")}
          variant="ghost"
          onPress={() => setShown(!isShown)}
        />
      ),
    },
  };
  return (
    <Screen
      back
      scrollRef={scrollRef}
      eyebrow={t("eyebrow")}
      title={t("title")}
      lead={t("lead")}
      footer={
        <Button
          label={form.isSending ? t("connecting") : t("submit")}
          loading={form.isSending}
          disabled={!!account.running}
          onPress={send}
        />
      }
    >
      {SIGN_IN_FIELDS.map((field, index) => {
        const next = SIGN_IN_FIELDS[index + 1];
        return (
          <Field
            key={field}
            ref={(input) => {
              form.inputs.current[field] = input;
            }}
            label={t(field)}
            returnKeyType="next"
            {...INPUTS[field]}
            {...texts[field]}
            value={form.values[field]}
            error={form.errors[field]}
            editable={!form.isSending}
            submitBehavior={next ? "submit" : "blurAndSubmit"}
            onChangeText={(text) => form.change(field, text)}
            onSubmitEditing={() => (next ? form.focus(next) : send())}
          />
        );
      })}
      {form.failure && (
        <View {...spot("failure")} onLayout={() => reveal(["failure"])}>
          <AlertNote title={t("errorTitle")} message={form.failure} />
        </View>
      )}
      <Pressable
        role="button"
        aria-label={`${t("owner")} ${t("ownerLink")}`}
        aria-busy={!!account.running}
        aria-disabled={!!account.running || form.isSending}
        disabled={!!account.running || form.isSending}
        onPress={() => account.start("login")}
        style={({ pressed }) => [styles.owner, pressed && styles.pressed]}
      >
        <T variant="small" color={colors.inkSoft}>
          {t("owner")}
        </T>
        <T variant="smallStrong" color={colors.primary}>
          {t("ownerLink")}
        </T>
      </Pressable>
      <SignInAlert />
    </Screen>
  );
}

const styles = StyleSheet.create({
  owner: {
    minHeight: HIT,
    gap: 2,
    paddingVertical: 10,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.lg,
  },
  pressed: { backgroundColor: colors.secondary },
});
