import CloudUpload from "lucide-react-native/icons/cloud-upload";
import FileText from "lucide-react-native/icons/file-text";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { MessageAttachment } from "@/contract/discussions";
import type { Unread } from "@/erp/framework";
import { Avatar } from "@/ui/Avatar";
import { asOne, dots, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { PhotoThumb } from "./PhotoThumb";
import type { ThreadPhoto } from "./threadItems";

type MessageBubbleProps = {
  kind?: string; // "comment"
  body: string;
  authorName?: string | null;
  mine: boolean;
  time?: string;
  showAuthor?: boolean;
  photos: ThreadPhoto[];
  files?: MessageAttachment[];
  phase?: Unread["phase"]; // of one's own that the thread doesn't hold yet
  onOpenPhoto(photo: ThreadPhoto): void;
};

const AVATAR = 32; // points
const NONE: MessageAttachment[] = [];

/** One message: one's own on the right, the others' on the left. */
export const MessageBubble = memo(function MessageBubble(props: MessageBubbleProps) {
  const { kind, body, authorName, mine, time, showAuthor, photos, files = NONE, phase, onOpenPhoto } = props;
  const t = useTranslations("erp.discussions");
  const pending = phase === "leaving" ? t("sending") : phase === "waiting" && t("pending");
  if (kind === "notification")
    return (
      <T variant="caption" color={colors.mutedForeground} style={styles.notification}>
        {dots(authorName, body)}
      </T>
    );

  const label = say(
    mine ? t("you") : authorName,
    body,
    photos.length > 0 && t("photos", { count: photos.length }),
    ...files.map(({ name }) => name),
    pending || time,
  );
  // Photos are buttons of their own: around them a screen reader meets each part by itself.
  const isOne = photos.length === 0;
  const hasName = !mine && showAuthor && !!authorName;
  return (
    <View style={[styles.line, showAuthor && styles.first, mine ? styles.own : styles.others]}>
      {!mine && <View style={styles.picture}>{hasName && <Avatar name={authorName} size={AVATAR} />}</View>}
      <View style={[styles.column, mine && styles.atEnd]}>
        {hasName && (
          <T variant="captionStrong" color={colors.inkSoft} numberOfLines={1} aria-hidden={isOne}>
            {authorName}
          </T>
        )}
        <View
          {...asOne(label)}
          accessible={isOne}
          style={[styles.bubble, mine ? styles.ownBubble : styles.othersBubble, !!pending && styles.pending]}
        >
          {photos.map((photo) => (
            <PhotoThumb key={photo.key} photo={photo} onOpen={onOpenPhoto} />
          ))}
          {files.map(({ id, name }) => (
            <View key={id} style={styles.file}>
              <FileText size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.inkSoft} aria-hidden />
              <T variant="small" numberOfLines={1} style={styles.fileName}>
                {name}
              </T>
            </View>
          ))}
          {body !== "" && <T selectable>{body}</T>}
        </View>
        <View style={styles.foot} aria-hidden={isOne}>
          {!!pending && <CloudUpload size={12} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />}
          <T variant={pending ? "caption" : "numSmall"} color={colors.mutedForeground}>
            {pending || time}
          </T>
        </View>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  notification: { paddingVertical: spacing.sm, paddingHorizontal: spacing.xl, textAlign: "center" },
  line: { flexDirection: "row", gap: spacing.sm, paddingTop: spacing.xs },
  first: { paddingTop: spacing.md },
  own: { justifyContent: "flex-end", paddingLeft: 48 },
  others: { paddingRight: 40 },
  picture: { width: AVATAR, paddingTop: 20 },
  column: { flexShrink: 1, alignItems: "flex-start", gap: spacing.xxs },
  atEnd: { alignItems: "flex-end" },
  bubble: {
    maxWidth: "100%",
    gap: spacing.sm,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: radius.xxl,
    borderCurve: "continuous",
  },
  ownBubble: { backgroundColor: colors.secondary, borderBottomRightRadius: radius.sm },
  othersBubble: {
    backgroundColor: colors.card,
    borderWidth: 1,
    borderColor: colors.border,
    borderBottomLeftRadius: radius.sm,
  },
  pending: { opacity: 0.75 },
  file: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  fileName: { flexShrink: 1, maxWidth: 220 },
  foot: { flexDirection: "row", alignItems: "center", gap: spacing.xs },
});
