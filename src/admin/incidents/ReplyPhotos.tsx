import { Image } from "expo-image";
import Camera from "lucide-react-native/icons/camera";
import ImagePlus from "lucide-react-native/icons/image-plus";
import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { MAX_ATTACHMENTS, type StoredFile } from "@/contract/incidents";
import { upload } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { pickPhoto } from "@/core/device/pickPhoto";
import { useAsker } from "@/offline/useAsker";
import { photoTile, RemovableTile } from "@/plateforme/incidents/RemovableTile";
import { Button } from "@/ui/Button";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { useErrorMessage } from "../useErrorMessage";

/** A file that the platform has; `preview`: the phone's own copy of it. */
export type Photo = StoredFile & { preview: string };
type Change = (update: (photos: Photo[]) => Photo[]) => void; // of the latest list: uploads end in any order

const SOURCES = [
  { source: "camera", icon: Camera },
  { source: "library", icon: ImagePlus },
] as const;
type Source = (typeof SOURCES)[number]["source"];

type ReplyPhotosProps = {
  value: Photo[];
  onChange: Change;
  uploads: ReturnType<typeof usePhotoUploads>;
  disabled: boolean;
};

/** The photos of a reply; each is compressed and sent as soon as it is picked. */
export function ReplyPhotos({ value, onChange, uploads, disabled }: ReplyPhotosProps) {
  const t = useTranslations("erp.admin.attachments");
  const { add, sending } = uploads;
  const taken = value.length + sending.length;
  return (
    <View style={styles.block}>
      {taken > 0 && (
        <View style={styles.row}>
          {value.map(({ id, preview }, place) => {
            const index = String(place + 1);
            return (
              <RemovableTile
                key={id}
                removeLabel={t("remove", { index })}
                onRemove={() => onChange((photos) => photos.filter((photo) => photo.id !== id))}
              >
                <Image source={preview} contentFit="cover" style={photoTile} alt={t("attachment", { index })} />
              </RemovableTile>
            );
          })}
          {sending.map((begun) => (
            <ActivityIndicator key={begun} color={colors.primary} aria-label={t("uploading")} style={photoTile} />
          ))}
        </View>
      )}
      <View style={styles.row}>
        {SOURCES.map(({ source, icon }) => (
          <Button
            key={source}
            label={t(source)}
            icon={icon}
            variant="neutral"
            size="md"
            disabled={disabled || taken >= MAX_ATTACHMENTS}
            onPress={() => add(source)}
            style={styles.source}
          />
        ))}
      </View>
      <T variant="caption" color={colors.mutedForeground}>
        {t("hint", { count: String(MAX_ATTACHMENTS) })}
      </T>
    </View>
  );
}

/** A photo holds the reply back from the press on: it would leave without it. */
export function usePhotoUploads(onChange: Change) {
  const t = useTranslations("erp.admin.attachments");
  const errorMessage = useErrorMessage();
  const asker = useAsker();
  const [sending, setSending] = useState<number[]>([]); // when each was begun
  const bring = async (source: Source) => {
    const asked = asker();
    const tell = (message: string) => asked.whenInFront(() => toast.show({ message, tone: "danger" }));
    const picked = await pickPhoto({ source }).catch((failure) => tell(errorMessage(failure)));
    if (!picked) return;
    const { uri, name, type } = picked;
    const stored = await upload<StoredFile>({ uri, name, type }).catch((failure) =>
      tell(failure instanceof ApiError && failure.status === 0 ? t("uploadOffline") : errorMessage(failure)),
    );
    if (stored) onChange((photos) => [...photos, { ...stored, preview: uri }]);
  };
  const add = async (source: Source) => {
    const begun = Date.now();
    setSending((now) => [...now, begun]);
    await bring(source);
    setSending((now) => now.filter((one) => one !== begun));
  };
  return { add, sending };
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  row: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  source: { flexGrow: 1, maxWidth: "100%" },
});
