import type { LegendListRef } from "@legendapp/list/react-native";
import { useIsFocused } from "expo-router";
import MessageCircleDashed from "lucide-react-native/icons/message-circle-dashed";
import { use, useEffect, useEffectEvent, useRef } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { DiscussionChannel } from "@/contract/discussions";
import { capital } from "@/core/capital";
import { addDays, useDates } from "@/core/dates";
import { useErrorText } from "@/core/errorText";
import { leaveScreen, loadPage, NotFound, QueryState, useRouteId, useSheet, useSpace } from "@/erp/framework";
import { useAsker } from "@/offline/useAsker";
import { anchorTab } from "@/shell/navigation/tabs";
import { EmptyState } from "@/ui/EmptyState";
import { List } from "@/ui/List";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen, useGutter } from "@/ui/Screen";
import { SheetGate } from "@/ui/SheetGate";
import { stateOf } from "@/ui/stateOf";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { useToday } from "@/ui/useToday";
import { Composer } from "./Composer";
import { discussionsKeys, messagesOf, useChannels, useThread } from "./data";
import { MessageBubble } from "./MessageBubble";
import { PhotoSheet } from "./PhotoThumb";
import { type ThreadItem, type ThreadPhoto, textOf, threadItems } from "./threadItems";
import { useMarkSeen } from "./useMarkSeen";
import { type OutgoingMessage, usePendingMessages, useSendMessage } from "./useSendMessage";

/** Older messages come above without moving the others. A day's line can't be held on to: it moves up to them. */
const IN_PLACE = { data: true, size: true, shouldRestorePosition: ({ type }: ThreadItem) => type === "message" };

const leave = () => leaveScreen("/discussions");

/** A channel or a conversation. A notification may turn this very screen to another one, which begins afresh. */
export function ThreadScreen() {
  const space = useSpace();
  const channel = useRouteId("channel");
  useEffect(() => anchorTab("chats"), []);
  if (channel > 0) return <Thread key={`${space} ${channel}`} space={space} id={channel} />;
  return (
    <Screen back={leave}>
      <NotFound />
    </Screen>
  );
}

function Thread({ space, id }: { space: string; id: number }) {
  const t = useTranslations("erp.discussions");
  const errorText = useErrorText();
  const dayTitle = useDayTitle();
  const gutter = useGutter();
  const list = useRef<LegendListRef>(null);
  const photo = useSheet<ThreadPhoto>();

  const listed = useChannels(space).data?.find((one) => one.id === id);
  const thread = useThread(space, id);
  const channel = thread.data?.pages[0]?.channel ?? listed;
  const messages = messagesOf(thread.data);
  const pending = usePendingMessages(space, id);
  const asker = useAsker();
  const send = useSendMessage(space, { id, name: channel?.name ?? "" });
  const { hasNextPage, isFetchingNextPage, fetchNextPage } = thread;
  const items = threadItems({ messages, isWhole: !hasNextPage, pending }, space, dayTitle);
  useSeenWhileInFront(space, id, thread.isError ? 0 : (messages.at(-1)?.id ?? 0), thread.dataUpdatedAt);

  const onSend = (message: OutgoingMessage): Promise<boolean> => {
    const asked = asker();
    const isTwin = pending.some((item) => textOf(item) === message.body); // the thread couldn't tell which of them it has
    const newest = messages.at(-1)?.date ?? channel?.lastActivityAt;
    const after = newest && !isTwin ? Date.parse(newest) : undefined;
    const about = `message ${space} ${id}`;
    return send.mutateAsync({ ...message, after }).then(
      ({ status }) => {
        if (status === "queued" && !asked.isOver()) toast.show({ message: t("queued"), about });
        else toast.clear(about);
        requestAnimationFrame(() => void list.current?.scrollToEnd({ animated: true }));
        return true;
      },
      (failure) => {
        if (!asked.isOver()) toast.show({ message: errorText(failure), tone: "danger", about });
        return false;
      },
    );
  };

  const isClosed = ["missing", "denied"].includes(stateOf(thread));
  return (
    <Screen
      back={leave}
      scroll={false}
      barCenter={<ChannelName channel={channel} />}
      footer={!isClosed && <Composer isSending={pending.some(({ phase }) => phase === "leaving")} onSend={onSend} />}
    >
      <OfflineBanner style={{ marginHorizontal: gutter, marginBottom: spacing.sm }} />
      {thread.data || items.length ? ( // what was just written shows, even where nothing could be read yet
        <List<ThreadItem>
          key={thread.data ? "read" : "unread"} // once read it opens at its end
          ref={list}
          data={items}
          renderItem={({ item }) => <Item item={item} onOpenPhoto={photo.open} />}
          getItemType={({ type }) => type}
          alignItemsAtEnd
          initialScrollAtEnd
          maintainScrollAtEnd
          maintainScrollAtEndThreshold={0.2}
          maintainVisibleContentPosition={IN_PLACE}
          onStartReached={() =>
            hasNextPage && loadPage(discussionsKeys.thread(space, id), "forward", () => fetchNextPage())
          }
          onStartReachedThreshold={0.3}
          ListHeaderComponent={
            // Its room stays while there is more: what comes and goes above would move the messages.
            hasNextPage ? (
              <ActivityIndicator animating={isFetchingNextPage} color={colors.primary} style={styles.start} />
            ) : thread.data ? null : (
              <QueryState query={thread} rows={5} />
            )
          }
          ListEmptyComponent={<EmptyState icon={MessageCircleDashed} title={t("empty")} body={t("emptyBody")} />}
          contentContainerStyle={{ paddingHorizontal: gutter, paddingBottom: spacing.md }}
        />
      ) : (
        <View style={{ paddingHorizontal: gutter }}>
          <QueryState query={thread} rows={5} />
        </View>
      )}
      <PhotoSheet sheet={photo} />
    </Screen>
  );
}

/** Whatever another screen or the lock covers is not being read. */
function useSeenWhileInFront(space: string, channel: number, newest: number, readAt: number): void {
  const markSeen = useEffectEvent(useMarkSeen(space, channel));
  const isUnlocked = use(SheetGate);
  const isInFront = useIsFocused() && isUnlocked;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each reading tells again what the network lost before
  useEffect(() => {
    if (isInFront && newest) markSeen(newest);
  }, [isInFront, newest, readAt]);
}

function useDayTitle() {
  const t = useTranslations("erp.discussions");
  const dates = useDates();
  const today = useToday();
  return (day: string): string => {
    if (day === today) return t("today");
    return day === addDays(today, -1) ? t("yesterday") : capital(dates.longDay(day));
  };
}

function ChannelName({ channel }: { channel?: DiscussionChannel }) {
  const t = useTranslations("erp.discussions");
  return (
    <>
      <T variant="smallStrong" numberOfLines={1} role="heading">
        {channel?.name ?? t("title")}
      </T>
      {channel && (
        <T variant="caption" color={colors.mutedForeground} numberOfLines={1}>
          {channel.kind === "chat" ? t("direct") : t("members", { count: channel.memberCount })}
        </T>
      )}
    </>
  );
}

function Item({ item, onOpenPhoto }: { item: ThreadItem; onOpenPhoto(photo: ThreadPhoto): void }) {
  if (item.type === "start") return <Start />;
  if (item.type === "day") return <Day label={item.label} />;
  if (item.type === "pending")
    return (
      <MessageBubble
        mine
        body={item.body}
        time={item.time}
        photos={item.photos}
        phase={item.phase}
        onOpenPhoto={onOpenPhoto}
      />
    );
  const { message, ...drawn } = item;
  const { kind, body, authorName, mine } = message;
  return (
    <MessageBubble
      kind={kind}
      body={body}
      authorName={authorName}
      mine={mine}
      time={drawn.time}
      showAuthor={drawn.showAuthor}
      photos={drawn.photos}
      files={drawn.files}
      onOpenPhoto={onOpenPhoto}
    />
  );
}

const Day = ({ label }: { label: string }) => (
  <View style={styles.day}>
    <View style={styles.rule} />
    <T variant="captionStrong" color={colors.mutedForeground} role="heading">
      {label}
    </T>
    <View style={styles.rule} />
  </View>
);

function Start() {
  const t = useTranslations("erp.discussions");
  return (
    <T variant="caption" color={colors.mutedForeground} style={styles.start}>
      {t("start")}
    </T>
  );
}

const styles = StyleSheet.create({
  day: {
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.md,
    paddingTop: spacing.lg,
    paddingBottom: spacing.xs,
  },
  rule: { flex: 1, height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
  start: { paddingVertical: spacing.md, textAlign: "center" },
});
