import { Image } from "expo-image";
import { Pressable, StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import { type SheetState, useErpImage } from "@/erp/framework";
import { Picture } from "@/ui/Picture";
import { Sheet } from "@/ui/Sheet";
import { colors, radius } from "@/ui/theme";
import type { ThreadPhoto } from "./threadItems";
import { useLocalPhoto } from "./useLocalPhoto";

const FADE = 120; // milliseconds

function useSource({ path, uri }: Partial<ThreadPhoto>) {
  const stored = useErpImage(path);
  const local = useLocalPhoto(uri);
  return uri ? local : stored;
}

type PhotoThumbProps = { photo: ThreadPhoto; onOpen(photo: ThreadPhoto): void };

export function PhotoThumb({ photo, onOpen }: PhotoThumbProps) {
  const t = useTranslations("erp.discussions");
  const source = useSource(photo);
  return (
    <Pressable
      role="button"
      aria-label={t("openPhoto", { name: photo.name })}
      onPress={() => onOpen(photo)}
      style={styles.thumb}
    >
      <Picture source={source} fade={FADE} />
    </Pressable>
  );
}

/** A photo as large as the screen is wide. */
export function PhotoSheet({ sheet }: { sheet: SheetState<ThreadPhoto> }) {
  const t = useTranslations("erp.discussions");
  const { visible, onClose, subject } = sheet;
  const name = subject?.name || t("photo");
  const source = useSource(subject ?? {});
  return (
    <Sheet visible={visible} onClose={onClose} title={name} scroll={false}>
      <Image source={source} contentFit="contain" transition={FADE} accessibilityLabel={name} style={styles.whole} />
    </Sheet>
  );
}

const styles = StyleSheet.create({
  thumb: {
    width: 220,
    maxWidth: "100%",
    aspectRatio: 4 / 3,
    overflow: "hidden",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.muted,
  },
  whole: { width: "100%", aspectRatio: 1, borderRadius: 12, backgroundColor: colors.muted },
});
