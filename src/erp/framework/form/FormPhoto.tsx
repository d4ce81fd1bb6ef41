import { Image, type ImageSource } from "expo-image";
import Camera from "lucide-react-native/icons/camera";
import FileText from "lucide-react-native/icons/file-text";
import Images from "lucide-react-native/icons/images";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Trash2 from "lucide-react-native/icons/trash-2";
import Undo2 from "lucide-react-native/icons/undo-2";
import { StyleSheet, View } from "react-native";
import type { PickedPhoto } from "@/core/device/pickPhoto";
import { type TextGroup, useGroupTexts } from "@/erp/framework/texts";
import { Button, type ButtonProps } from "@/ui/Button";
import { ListRow } from "@/ui/ListRow";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { type Bound, useField } from "./fields";
import { usePhotoPick } from "./usePhotoPick";

type FormPhotoProps<Values, Name extends keyof Values> = Bound<Values, Name> & {
  texts: TextGroup; // title, body, camera, library, retake, remove, previewA11y; with `current` also its own
  current?: CurrentFiles; // what a new photo replaces
};
/** What the record has already: its picture, or the name of a PDF. */
export type CurrentFiles = { count: number; image?: ImageSource | null; pdfName?: string };

const PAGE = 3 / 4;

/** The photo of a paper, which travels with the form as the file part of its name. */
export function FormPhoto<Values, Name extends keyof Values>(props: FormPhotoProps<Values, Name>) {
  const { form, texts, current } = props;
  const text = useGroupTexts(texts);
  const { anchor, value, change } = useField(props);
  const { picking, error, pick } = usePhotoPick((photo) => change(photo as Values[Name]), form.wait);
  const photo = value as PickedPhoto | null;
  const disabled = form.submitting || !!picking;
  const count = current?.count ?? 0;
  const sources: [Row, Row] = [
    {
      label: text("camera"),
      icon: Camera,
      variant: count ? "neutral" : "primary",
      loading: picking === "camera",
      onPress: () => pick("camera"),
    },
    { label: text("library"), icon: Images, loading: picking === "library", onPress: () => pick("library") },
  ];
  return (
    <View {...anchor} style={[styles.card, photo || count ? styles.framed : styles.empty]}>
      {photo ? (
        <>
          <Image
            source={photo.uri}
            contentFit="contain"
            style={styles.photo}
            accessibilityLabel={text("previewA11y")}
          />
          {count > 0 && <Hint text={text("replaces", { count })} />}
          <Buttons
            rows={[
              { label: text("retake"), icon: RefreshCw, loading: picking === "camera", onPress: () => pick("camera") },
              {
                label: text(count ? "keep" : "remove"),
                icon: count ? Undo2 : Trash2,
                onPress: () => change(null as Values[Name]),
              },
            ]}
            disabled={disabled}
          />
        </>
      ) : current && count ? (
        <>
          <T variant="smallStrong">{text("current")}</T>
          {current.image ? (
            <Image
              source={current.image}
              contentFit="contain"
              style={styles.photo}
              accessibilityLabel={text("currentA11y")}
            />
          ) : (
            current.pdfName && (
              <ListRow
                icon={FileText}
                title={current.pdfName}
                titleLines={2}
                accessibilityLabel={text("currentPdf", { name: current.pdfName })}
              />
            )
          )}
          <Hint text={text("replaceHint", { count })} />
          <Buttons rows={sources} disabled={disabled} />
        </>
      ) : (
        <>
          <View style={styles.badge} aria-hidden>
            <Camera size={iconSize.lg} strokeWidth={ICON_STROKE} color={colors.primary} />
          </View>
          <T variant="heading" role="heading" style={styles.centred}>
            {text("title")}
          </T>
          <Hint text={text("body")} />
          <Buttons rows={sources} disabled={disabled} />
        </>
      )}
      {error && (
        <T variant="small" color={colors.danger} role="alert" aria-live="assertive" style={styles.centred}>
          {error}
        </T>
      )}
    </View>
  );
}

const Hint = ({ text }: { text?: string }) => (
  <T variant="small" color={colors.mutedForeground} style={styles.centred}>
    {text}
  </T>
);

type Row = Omit<Partial<ButtonProps>, "label"> & { label?: string };

const Buttons = ({ rows, disabled }: { rows: [Row, Row]; disabled: boolean }) => (
  <View style={styles.row}>
    {rows.map(({ label = "", ...row }) => (
      <Button key={label} variant="neutral" {...row} label={label} disabled={disabled} style={styles.button} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  card: { gap: spacing.md, padding: spacing.lg, borderRadius: radius.xl, borderWidth: 1, borderColor: colors.border },
  empty: { alignItems: "center", borderStyle: "dashed", borderColor: colors.slateLight },
  framed: { backgroundColor: colors.card },
  photo: { width: "100%", aspectRatio: PAGE, borderRadius: radius.md, backgroundColor: colors.muted },
  badge: {
    width: 48,
    height: 48,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 24,
    backgroundColor: colors.secondary,
  },
  centred: { textAlign: "center" },
  row: { alignSelf: "stretch", flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  button: { flexGrow: 1, flexShrink: 1 },
});
