import ChevronRight from "lucide-react-native/icons/chevron-right";
import CreditCard from "lucide-react-native/icons/credit-card";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import { Pressable, StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import type { SpaceSummary } from "@/contract/mobile";
import { openScreen } from "@/erp/framework/open";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, HIT, ICON_STROKE, iconSize, spacing } from "@/ui/theme";

const KINDS = {
  missing: { text: "mvCardMissing", icon: CreditCard, ink: colors.primary },
  confirmer: { text: "mvCardConfirm", icon: ShieldCheck, ink: colors.primary },
  renouveler: { text: "mvCardRenew", icon: RefreshCw, ink: colors.crimson },
} as const;

export const reminderOf = ({ mvCardMissing, mvCardAction }: SpaceSummary): keyof typeof KINDS | null =>
  mvCardMissing ? "missing" : mvCardAction && Object.hasOwn(KINDS, mvCardAction) ? mvCardAction : null;

/** What the business card of a space needs from its owner; it is done on the space's page. */
export function CardReminder({ space }: { space: SpaceSummary }) {
  const t = useTranslations("app.ui.shell");
  const kind = reminderOf(space);
  if (!kind) return null;
  const { text, icon: Icon, ink } = KINDS[kind];
  return (
    <Pressable
      role="button"
      aria-label={t(text)}
      accessibilityHint={t(`${text}Hint`)}
      onPress={() => openScreen(`/plateforme/espaces/${space.subdomain}`)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <Icon size={iconSize.sm} strokeWidth={ICON_STROKE} color={ink} aria-hidden />
      <T variant="small" style={styles.label}>
        {t(text)}
      </T>
      <ChevronRight size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    ...surface,
    minHeight: HIT,
    marginBottom: 12,
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  pressed: { backgroundColor: colors.muted },
  label: { flex: 1 },
});
