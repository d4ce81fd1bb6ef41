import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import X from "lucide-react-native/icons/x";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { IconButton } from "./IconButton";
import type { Icon } from "./icon";
import { T } from "./T";
import { colors, ICON_STROKE, iconSize, radius } from "./theme";

type AlertNoteProps = {
  title: string;
  message?: string;
  icon?: Icon;
  onClose?: () => void;
  closeLabel?: string;
  style?: StyleProp<ViewStyle>;
};

/** A failure told inside a screen. */
export function AlertNote({ title, message, icon: Sign = TriangleAlert, onClose, closeLabel, style }: AlertNoteProps) {
  return (
    <View style={[styles.note, style]} role="alert" aria-live="assertive">
      <Sign size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.danger} style={styles.icon} aria-hidden />
      <View style={styles.texts}>
        <T variant="smallStrong" color={colors.danger}>
          {title}
        </T>
        {message && (
          <T variant="small" color={colors.danger}>
            {message}
          </T>
        )}
      </View>
      {onClose && (
        <IconButton
          icon={X}
          label={closeLabel ?? title}
          variant="ghost"
          color={colors.danger}
          onPress={onClose}
          style={styles.close}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  note: {
    flexDirection: "row",
    alignItems: "flex-start",
    gap: 10,
    paddingVertical: 14,
    paddingLeft: 14,
    paddingRight: 4,
    borderRadius: radius.xl,
    borderCurve: "continuous",
    backgroundColor: colors.dangerSoft,
  },
  icon: { marginTop: 1 },
  texts: { flex: 1, gap: 2, paddingRight: 10 },
  close: { marginVertical: -10 },
});
