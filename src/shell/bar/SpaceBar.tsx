import ChevronsUpDown from "lucide-react-native/icons/chevrons-up-down";
import { type ReactNode, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { SpaceSummary } from "@/contract/mobile";
import { useCurrentSpace } from "@/core/auth";
import { openTab } from "@/shell/navigation/tabs";
import { SpaceActivityLine } from "@/shell/spaces/SpaceActivityLine";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { SpaceSwitcherSheet } from "@/shell/spaces/SpaceSwitcherSheet";
import { useSpaceActivity } from "@/shell/spaces/solutions";
import { Avatar } from "@/ui/Avatar";
import { Logo } from "@/ui/Logo";
import { asOne, say } from "@/ui/say";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, HIT, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { BarFrame } from "./BarFrame";
import { CardReminder } from "./CardReminder";

/** Which space one works in, and the way to another. */
export function SpaceBar({ right }: { right?: ReactNode }) {
  const { space, spaces, fixed } = useCurrentSpace();
  const [isChoosing, setChoosing] = useState(false);
  const canSwitch = !fixed && spaces.length > 1;
  return (
    <BarFrame
      right={right}
      onReview={() => openTab("activites", { root: true })}
      notice={space && !fixed && <CardReminder space={space} />} // an employee can't open the space's page
    >
      {space ? (
        <SpaceChip space={space} onPress={canSwitch ? () => setChoosing(true) : undefined} />
      ) : (
        <Logo height={30} />
      )}
      {canSwitch && <SpaceSwitcherSheet visible={isChoosing} onClose={() => setChoosing(false)} />}
    </BarFrame>
  );
}

function SpaceChip({ space, onPress }: { space: SpaceSummary; onPress?: () => void }) {
  const t = useTranslations("app.ui.shell");
  const { companyName, subdomain, solution } = space;
  const label = say(`${t("space")} : ${companyName}`, useSpaceActivity(solution)?.label, addressOf(subdomain));
  const content = (
    <>
      <Avatar name={companyName} size={28} square plain />
      <View style={styles.texts}>
        <T variant="smallStrong" numberOfLines={1}>
          {companyName}
        </T>
        <SpaceActivityLine solution={solution} masquee />
      </View>
    </>
  );
  if (!onPress)
    return (
      <View {...asOne(label)} style={styles.chip}>
        {content}
      </View>
    );
  return (
    <Pressable
      role="button"
      aria-label={label}
      accessibilityHint={t("switchSpace")}
      onPress={onPress}
      style={({ pressed }) => [styles.chip, styles.button, pressed && styles.pressed]}
    >
      {content}
      <ChevronsUpDown size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: { minHeight: HIT, maxWidth: "100%", flexDirection: "row", alignItems: "center", gap: spacing.sm },
  button: { ...surface, paddingHorizontal: spacing.sm, paddingVertical: spacing.xs },
  pressed: { backgroundColor: colors.muted },
  texts: { flexShrink: 1, minWidth: 0 },
});
