import { Image } from "expo-image";
import Camera from "lucide-react-native/icons/camera";
import ImagePlus from "lucide-react-native/icons/image-plus";
import Images from "lucide-react-native/icons/images";
import Send from "lucide-react-native/icons/send";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { Platform, Pressable, StyleSheet, TextInput, View } from "react-native";
import { useTranslations } from "use-intl";
import { DISCUSSIONS_BODY_MAX } from "@/contract/discussions";
import { type PickedPhoto, pickPhoto } from "@/core/device/pickPhoto";
import { useErrorText } from "@/core/errorText";
import { KeepTyped, useSheet } from "@/erp/framework";
import { ChoiceSheet } from "@/ui/ChoiceSheet";
import { IconButton } from "@/ui/IconButton";
import { MAX_FONT_SCALE, NO_WEB_OUTLINE, scaled, T } from "@/ui/T";
import { colors, fonts, HIT, radius, spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { useInputFocus } from "@/ui/useInputFocus";
import type { OutgoingMessage } from "./useSendMessage";

type ComposerProps = {
  isSending: boolean;
  /** False: it was refused, and comes back into the composer. */
  onSend(message: OutgoingMessage): Promise<boolean>;
};

const CLOSING = 300; // milliseconds: a picker that opens over a sheet on its way out may not show

export function Composer({ isSending, onSend }: ComposerProps) {
  const t = useTranslations("erp.discussions.composer");
  const errorText = useErrorText();
  const { isFocused, focus, props } = useInputFocus();
  const sources = useSheet();
  const [text, setText] = useState("");
  const [photo, setPhoto] = useState<PickedPhoto | null>(null);
  const [isPicking, setPicking] = useState(false); // a message would leave without its photo
  const body = text.trim();
  const canSend = !isSending && !isPicking && (body !== "" || photo !== null);

  // Emptied at once, so that what is typed meanwhile is the next message.
  async function send() {
    setText("");
    setPhoto(null);
    const isGone = await onSend({ body, photo });
    if (isGone) return;
    setText((next) => [body, next].filter(Boolean).join("\n"));
    setPhoto(photo);
  }
  async function pick(source: "camera" | "library") {
    setPicking(true);
    await new Promise((done) => setTimeout(done, CLOSING));
    await pickPhoto({ source }).then(
      (picked) => picked && setPhoto(picked),
      (failure) => toast.show({ message: errorText(failure), tone: "danger" }),
    );
    setPicking(false);
  }
  return (
    <>
      <KeepTyped typed={!!body} />
      {photo && (
        <View style={styles.chosen}>
          <Image source={photo.uri} style={styles.thumb} accessibilityLabel={t("photoChosen")} />
          <T variant="small" color={colors.inkSoft} numberOfLines={1} style={styles.name}>
            {photo.name}
          </T>
          <IconButton icon={X} label={t("removePhoto")} variant="ghost" onPress={() => setPhoto(null)} />
        </View>
      )}
      <View style={styles.row}>
        <IconButton
          icon={ImagePlus}
          label={t("addPhoto")}
          variant="ghost"
          color={colors.primary}
          disabled={isSending}
          onPress={() => sources.open()}
        />
        <Pressable accessible={false} tabIndex={-1} onPress={focus} style={[styles.box, isFocused && styles.focused]}>
          <TextInput
            value={text}
            onChangeText={setText}
            multiline
            maxLength={DISCUSSIONS_BODY_MAX}
            placeholder={t("placeholder")}
            placeholderTextColor={colors.mutedForeground}
            aria-label={t("label")}
            maxFontSizeMultiplier={MAX_FONT_SCALE}
            {...props}
            style={[styles.input, NO_WEB_OUTLINE]}
          />
        </Pressable>
        <IconButton
          icon={Send}
          label={t("send")}
          variant="filled"
          disabled={!canSend}
          aria-busy={isSending}
          onPress={send}
          style={styles.send}
        />
      </View>
      <ChoiceSheet
        visible={sources.visible}
        onClose={sources.onClose}
        title={t("photoTitle")}
        description={t("photoBody")}
        rows={[
          { key: "camera", title: t("camera"), icon: Camera, onPress: () => void pick("camera") },
          { key: "library", title: t("library"), icon: Images, onPress: () => void pick("library") },
        ]}
      />
    </>
  );
}

const styles = StyleSheet.create({
  chosen: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  thumb: { width: 52, height: 52, borderRadius: radius.md, backgroundColor: colors.muted },
  name: { flex: 1, minWidth: 0 },
  row: { flexDirection: "row", alignItems: "flex-end", gap: 6 },
  box: {
    flex: 1,
    minHeight: HIT,
    justifyContent: "center",
    paddingHorizontal: 14,
    borderWidth: 1.5,
    borderColor: colors.input,
    borderRadius: radius.xxl,
    borderCurve: "continuous",
    backgroundColor: colors.card,
  },
  focused: { borderColor: colors.primary },
  input: {
    maxHeight: 120,
    paddingVertical: 10,
    color: colors.foreground,
    fontFamily: fonts.body,
    fontSize: scaled(16),
    ...(Platform.OS === "web" && ({ fieldSizing: "content" } as object)), // a phone's field grows by itself
  },
  send: { borderRadius: HIT / 2 },
});
