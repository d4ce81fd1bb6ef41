import { Pressable, StyleSheet } from "react-native";
import { onFirstTap } from "@/ui/secondTap";
import { T } from "@/ui/T";
import { colors, HIT } from "@/ui/theme";

type TextLinkProps = { lead: string; label: string; onPress: () => void; disabled?: boolean };

export function TextLink({ lead, label, onPress, disabled }: TextLinkProps) {
  return (
    <Pressable
      role="link"
      aria-label={`${lead} ${label}`}
      aria-disabled={!!disabled}
      disabled={disabled}
      onPress={onFirstTap(onPress)}
      style={({ pressed }) => [styles.link, pressed && styles.pressed, disabled && styles.off]}
    >
      <T variant="small" color={colors.inkSoft} style={styles.text}>
        {lead}{" "}
        <T variant="smallStrong" color={colors.primary}>
          {label}
        </T>
      </T>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  link: { minHeight: HIT, justifyContent: "center", paddingHorizontal: 12, borderRadius: 10 },
  pressed: { backgroundColor: colors.secondary },
  off: { opacity: 0.5 },
  text: { textAlign: "center" },
});
