import Camera from "lucide-react-native/icons/camera";
import ImagePlus from "lucide-react-native/icons/image-plus";
import Undo2 from "lucide-react-native/icons/undo-2";
import { type ReactElement, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import type { PickedPhoto } from "@/core/device/pickPhoto";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Sheet } from "@/ui/Sheet";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { type Bound, useField } from "./fields";
import { usePhotoPick } from "./usePhotoPick";

type FormPictureProps<Values, Name extends keyof Values> = Bound<Values, Name> & {
  round?: true; // a person
  children(uri?: string): ReactElement | null; // the new photo, else the record's own; null: none
};

export const PICTURE_SIZE = 96;
const SHEET_LEAVES = 300; // milliseconds: a phone opens no camera over a sheet on its way out

/**
 * The picture that a record is known by, which travels as the file part of its name. Its texts are those of the name
 * with Hint, New, A11y, Take, Pick and Undo or Remove.
 */
export function FormPicture<Values, Name extends keyof Values>(props: FormPictureProps<Values, Name>) {
  const { form, name, text = String(name), round, children } = props;
  const { anchor, value, change, frame } = useField(props);
  const [isOpen, setOpen] = useState(false);
  const { picking, error, pick } = usePhotoPick((photo) => change(photo as Values[Name]), form.wait);
  const words = (part: string) => form.words(`${text}${part}`) ?? "";
  const photo = value as PickedPhoto | null;
  const problem = frame.error ?? error;
  const choose = (source: "camera" | "library") => {
    setOpen(false);
    pick(source, new Promise((done) => setTimeout(done, SHEET_LEAVES)));
  };
  return (
    <View {...anchor} style={styles.row}>
      <Pressable
        role="button"
        aria-label={words("A11y")}
        accessibilityHint={frame.hint}
        disabled={form.submitting || !!picking}
        onPress={() => setOpen(true)}
        style={({ pressed }) => [styles.tile, round && styles.round, pressed && styles.pressed]}
      >
        {children(photo?.uri) ?? (
          <Camera size={iconSize.lg} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
        )}
      </Pressable>
      <View style={styles.texts}>
        <T variant="smallStrong">{frame.label}</T>
        <T variant="caption" color={colors.mutedForeground}>
          {photo ? words("New") : frame.hint}
        </T>
        {problem && (
          <T variant="caption" color={colors.danger} role="alert">
            {problem}
          </T>
        )}
      </View>
      <Sheet visible={isOpen} onClose={() => setOpen(false)} title={frame.label ?? ""}>
        <ListGroup>
          <ListRow icon={Camera} title={words("Take")} onPress={() => choose("camera")} />
          <ListRow icon={ImagePlus} title={words("Pick")} onPress={() => choose("library")} />
          {photo && (
            <ListRow
              icon={Undo2}
              title={words("Undo") || words("Remove")}
              chevron={false}
              onPress={() => {
                change(null as Values[Name]);
                setOpen(false);
              }}
            />
          )}
        </ListGroup>
      </Sheet>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: spacing.lg },
  tile: {
    width: PICTURE_SIZE,
    height: PICTURE_SIZE,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
    borderRadius: radius.xl,
    borderWidth: 1,
    borderStyle: "dashed",
    borderColor: colors.input,
  },
  round: { borderRadius: PICTURE_SIZE / 2 },
  pressed: { opacity: 0.8 },
  texts: { flex: 1, gap: 2 },
});
