import CircleCheck from "lucide-react-native/icons/circle-check";
import ExternalLink from "lucide-react-native/icons/external-link";
import Keyboard from "lucide-react-native/icons/keyboard";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import User from "lucide-react-native/icons/user";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { CARTE_MV_EXEMPLE } from "@/contract/card";
import { openPage } from "@/erp/framework/openOutside";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import type { CardNotice } from "./useJetonCarte";
import type { MvCardInput } from "./useMvCardInput";

type ErrorKey = Parameters<ReturnType<typeof useTranslations<"errors">>["has"]>[0];
function useCardError(): (code: string, minutes: number) => string {
  const t = useTranslations("errors");
  return (code, minutes) => (t.has(code as ErrorKey) ? t(code as ErrorKey, { minutes }) : t("generic"));
}

type MvCardFieldProps = { input: MvCardInput; onEdit?: () => void; onSubmitEditing?: () => void };

/** The number on a Mirovia card. */
export function MvCardField({ input, onEdit, onSubmitEditing }: MvCardFieldProps) {
  const t = useTranslations("start.account.payment");
  const errorText = useCardError();
  const { value, valid, error, retryMinutes, change, blur } = input;
  return (
    <Field
      label={t("cardLabel")}
      placeholder={CARTE_MV_EXEMPLE}
      value={value}
      onChangeText={(typed) => {
        change(typed);
        onEdit?.();
      }}
      onBlur={blur}
      onSubmitEditing={onSubmitEditing}
      mono
      autoCapitalize="characters"
      autoCorrect={false}
      autoComplete="off"
      spellCheck={false}
      maxLength={32}
      returnKeyType="done"
      error={error ? errorText(error, retryMinutes) : undefined}
      hint={t(valid ? "valid" : "cardHint")}
      trailing={
        valid && <CircleCheck size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.success} aria-hidden />
      }
    />
  );
}

type MvCardCompteProps = {
  erreur: string | null;
  minutes?: number;
  lienCarte?: string;
  onSaisirNumero: () => void;
};

/** In place of the number, where Mirovia knows the account's card. */
export function MvCardCompte({ erreur, minutes = 0, lienCarte, onSaisirNumero }: MvCardCompteProps) {
  const t = useTranslations("start.account.payment");
  const errorText = useCardError();
  return (
    <View style={styles.block}>
      <View style={styles.row}>
        <ShieldCheck size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
        <T variant="bodyStrong" style={styles.text}>
          {t("account")}
        </T>
      </View>
      {erreur && (
        <T variant="small" color={colors.danger} role="alert">
          {errorText(erreur, minutes)}
        </T>
      )}
      {erreur === "mv_carte_absente" && (
        <>
          {lienCarte && (
            <Button
              label={t("createCard")}
              icon={ExternalLink}
              variant="outline"
              size="md"
              onPress={() => openPage(lienCarte)}
            />
          )}
          <Button label={t("enterNumber")} icon={Keyboard} variant="ghost" size="md" onPress={onSaisirNumero} />
        </>
      )}
    </View>
  );
}

/** Says beforehand that a page of Mirovia will open. */
export function MvCardAppNote() {
  const t = useTranslations("erp.plateforme.carteApp");
  return (
    <View style={styles.row}>
      <ShieldCheck size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
      <T variant="caption" color={colors.inkSoft} style={styles.text}>
        {t("note")}
      </T>
    </View>
  );
}

type MvCardAvisProps = {
  avis: CardNotice | null;
  site: boolean; // the website can do it
  siteLabel?: string;
  disabled: boolean;
  onRetry: () => void;
  onChangeAccount: () => void;
  onSite: () => void;
};
const NOTICES = {
  annule: "cancelled",
  reseau: "network",
  autre_compte: "otherAccount",
  ressaisir: "reenter",
} as const satisfies Record<CardNotice, string>;

/** Why a card wasn't sent, and what to do about it. */
export function MvCardAvis({ avis, site, siteLabel, disabled, onRetry, onChangeAccount, onSite }: MvCardAvisProps) {
  const t = useTranslations("erp.plateforme.carteApp");
  if (!avis && !site) return null;
  const canRetry = avis === "annule" || avis === "reseau";
  const look = { variant: "outline", size: "md" } as const;
  return (
    <View style={styles.block}>
      {avis && (
        <T variant="small" color={avis === "ressaisir" ? colors.inkSoft : colors.danger} role="alert">
          {t(NOTICES[avis])}
        </T>
      )}
      {canRetry && <Button label={t("retry")} icon={RotateCw} disabled={disabled} onPress={onRetry} {...look} />}
      {avis === "autre_compte" && (
        <Button label={t("changeAccount")} icon={User} disabled={disabled} onPress={onChangeAccount} {...look} />
      )}
      {(site || avis === "annule" || avis === "autre_compte") && (
        <Button label={siteLabel ?? t("site")} icon={ExternalLink} onPress={onSite} {...look} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  row: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  text: { flex: 1 },
});
