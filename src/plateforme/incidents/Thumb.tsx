import FileText from "lucide-react-native/icons/file-text";
import { memo } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { StoredFile } from "@/contract/incidents";
import { useFileOpener } from "@/erp/framework/files";
import { Picture } from "@/ui/Picture";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { filePath, useFileSource } from "./files";

/** A stored file. A tap shares it, from where it is opened or saved. */
export const Thumb = memo(function Thumb({ file: { id, filename, mimeType } }: { file: StoredFile }) {
  const t = useTranslations("incidents.attachments");
  const source = useFileSource(id);
  const { open, busy } = useFileOpener();
  return (
    <Pressable
      role="button"
      aria-label={t("open", { name: filename })}
      aria-busy={busy}
      disabled={busy}
      onPress={() => open(filePath(id), filename, mimeType)}
      style={({ pressed }) => [styles.tile, pressed && styles.pressed]}
    >
      <Picture source={mimeType.startsWith("image/") ? source : null} fade={120}>
        <FileText size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
        <T variant="monoSmall" numberOfLines={2} style={styles.name}>
          {filename}
        </T>
      </Picture>
      {busy && (
        <View style={styles.veil}>
          <ActivityIndicator color={colors.primary} />
        </View>
      )}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  tile: {
    width: 88,
    height: 88,
    alignItems: "center",
    justifyContent: "center",
    gap: spacing.xs,
    padding: spacing.xs,
    overflow: "hidden",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
  pressed: { opacity: 0.7 },
  name: { textAlign: "center" },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: colors.veil,
  },
});
