import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleX from "lucide-react-native/icons/circle-x";
import Info from "lucide-react-native/icons/info";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { useErrorMessage } from "@/plateforme/errors";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { Chip } from "@/ui/Chip";
import { Field } from "@/ui/Field";
import { FieldFrame } from "@/ui/FieldFrame";
import { T, useRoom } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import type { StepProps } from "./steps";
import type { Availability } from "./useSubdomainAvailability";

type AddressStepProps = StepProps & { subdomain: string; availability: Availability };

const LETTER = 9.6; // points, in the field
const AROUND = 72; // points, beside its letters
const useIsCut = (text: string) => text.length * LETTER > useRoom() - AROUND;

/** Where the space will be, its language and its money. */
export function AddressStep({ draft, set, errors, subdomain, availability }: AddressStepProps) {
  const t = useTranslations("start.address");
  const own = useTranslations("erp.plateforme.start");
  const languages = useTranslations("common.languages");
  const errorMessage = useErrorMessage();
  const address = addressOf(subdomain);
  const isCut = useIsCut(address);
  const code = errors.subdomain ?? (availability === "taken" ? "subdomain_taken" : undefined);
  return (
    <>
      <View style={styles.address}>
        <Field
          label={t("label")}
          placeholder={own("subdomainPlaceholder")}
          hint={own("subdomainHint")}
          value={subdomain}
          onChangeText={(typed) => {
            set("subdomain", typed.toLowerCase().replace(/\s+/g, "-"));
            set("subdomainEdited", true);
          }}
          suffix={`.${SPACE_DOMAIN}`}
          mono
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
          maxLength={30}
          error={code && errorMessage(code)}
        />
        {isCut && <T variant="mono">{address}</T>}
        {!code && availability !== "idle" && <AvailabilityLine availability={availability} />}
      </View>
      <Choices label={t("language")}>
        {(["fr", "en"] as const).map((locale) => (
          <Chip
            key={locale}
            label={languages(locale)}
            selected={draft.locale === locale}
            onPress={() => set("locale", locale)}
          />
        ))}
      </Choices>
      <Choices label={t("currency")} hint={own("currencyHint")}>
        {(["USD", "CDF"] as const).map((currency) => (
          <Chip
            key={currency}
            label={t(`currencies.${currency}`)}
            selected={draft.currency === currency}
            onPress={() => set("currency", currency)}
          />
        ))}
      </Choices>
    </>
  );
}

export const Choices = ({ label, hint, children }: { label: string; hint?: string; children: React.ReactNode }) => (
  <FieldFrame label={label} hint={hint}>
    <View role="radiogroup" aria-label={label} style={styles.chips}>
      {children}
    </View>
  </FieldFrame>
);

const LINES = {
  checking: { icon: null, mark: colors.mutedForeground, ink: colors.inkSoft },
  available: { icon: CircleCheck, mark: colors.success, ink: colors.success },
  taken: { icon: CircleX, mark: colors.danger, ink: colors.danger },
  unknown: { icon: Info, mark: colors.mutedForeground, ink: colors.inkSoft },
} as const;

function AvailabilityLine({ availability }: { availability: Exclude<Availability, "idle"> }) {
  const t = useTranslations("start.address");
  const unchecked = useTranslations("erp.plateforme.start")("unchecked");
  const { icon: Icon, mark, ink } = LINES[availability];
  return (
    <View aria-live="polite" style={styles.line}>
      {Icon ? (
        <Icon size={iconSize.sm} strokeWidth={ICON_STROKE} color={mark} aria-hidden />
      ) : (
        <ActivityIndicator size="small" color={mark} />
      )}
      <T variant="small" color={ink} style={styles.text}>
        {availability === "unknown" ? unchecked : t(availability)}
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  address: { gap: spacing.sm },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  line: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  text: { flex: 1 },
});
