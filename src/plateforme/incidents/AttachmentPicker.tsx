import { Image } from "expo-image";
import ImagePlus from "lucide-react-native/icons/image-plus";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { MAX_ATTACHMENTS, MAX_UPLOAD_MB } from "@/contract/incidents";
import { T } from "@/ui/T";
import { colors, HIT, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { photoTile, RemovableTile } from "./RemovableTile";
import { Thumb } from "./Thumb";
import type { Uploads } from "./useUploads";

type AttachmentPickerProps = { uploads: Uploads; disabled?: boolean };

/** Screenshots for a report or an answer; each is sent as soon as it is picked. */
export function AttachmentPicker({ uploads, disabled }: AttachmentPickerProps) {
  const t = useTranslations("mobile.incidents");
  const label = useTranslations("incidents.attachments")("add");
  const { files, add, remove, sending, isBusy, room } = uploads;
  const isOff = disabled || room <= 0;
  return (
    <View style={styles.block}>
      {(files.length > 0 || isBusy) && (
        <View style={styles.row}>
          {files.map((file, index) => (
            <RemovableTile
              key={file.id}
              removeLabel={t("removeAttachment")}
              onRemove={() => remove(file.id)}
              disabled={disabled}
            >
              {file.preview ? (
                <Image
                  source={file.preview}
                  contentFit="cover"
                  style={photoTile}
                  accessibilityLabel={t("attachment", { index: String(index + 1) })}
                />
              ) : (
                <Thumb file={file} />
              )}
            </RemovableTile>
          ))}
          {sending.map((uri, index) => (
            <View
              key={uri}
              accessible
              aria-busy
              aria-label={t("attachment", { index: String(files.length + index + 1) })}
            >
              <Image source={uri} contentFit="cover" style={[photoTile, styles.onItsWay]} />
              <ActivityIndicator color={colors.primary} style={StyleSheet.absoluteFill} />
            </View>
          ))}
        </View>
      )}
      <AddButton label={label} disabled={isOff} onPress={add} />
      <T variant="caption" color={colors.mutedForeground}>
        {t("attachHint", { count: String(MAX_ATTACHMENTS), max: String(MAX_UPLOAD_MB) })}
      </T>
      <UploadError {...uploads} />
    </View>
  );
}

/** Why the last picture didn't get through. */
export const UploadError = ({ error }: Pick<Uploads, "error">) =>
  error && (
    <T variant="small" color={colors.danger} role="alert">
      {error}
    </T>
  );

type AddButtonProps = { label: string; disabled: boolean; onPress(): void };

const AddButton = ({ label, disabled, onPress }: AddButtonProps) => (
  <Pressable
    role="button"
    aria-disabled={disabled}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [styles.add, pressed && styles.pressed, disabled && styles.off]}
  >
    <ImagePlus size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
    <T variant="smallStrong" color={colors.primary}>
      {label}
    </T>
  </Pressable>
);

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  row: { flexDirection: "row", flexWrap: "wrap", gap: 10 },
  onItsWay: { opacity: 0.4 },
  add: {
    minHeight: HIT,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: spacing.sm,
    borderRadius: radius.xl,
    borderCurve: "continuous",
    borderWidth: 1.5,
    borderStyle: "dashed",
    borderColor: colors.input,
  },
  pressed: { backgroundColor: colors.secondary },
  off: { opacity: 0.5 },
});
