import MessagesSquare from "lucide-react-native/icons/messages-square";
import SquarePen from "lucide-react-native/icons/square-pen";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { Person } from "@/contract/agenda";
import { useCurrentSpace } from "@/core/auth";
import { useErrorText } from "@/core/errorText";
import { ListFallback, openScreen, PeoplePicker, RowList, useSheet } from "@/erp/framework";
import { isOnline } from "@/offline/connectivity";
import { onlineWrite } from "@/offline/outbox/phoneOutbox";
import { refreshed, useRefetchOnFocus } from "@/offline/reads";
import { useAsker } from "@/offline/useAsker";
import { ActivityBell } from "@/shell/bar/ActivityBell";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { NoSpaceState } from "@/shell/home/HomeScreen";
import { SpaceTab } from "@/shell/SpaceTab";
import { EmptyState } from "@/ui/EmptyState";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { CHANNEL_INSET, ChannelRow } from "./ChannelRow";
import { discussionsKeys, unreadIn, useChannels } from "./data";

/** The Chats tab: the team's channels and one's conversations, in the current space. */
export function ChatsScreen() {
  const t = useTranslations("erp.discussions");
  const status = useTranslations("app.ui.shell.status");
  const { space } = useCurrentSpace();
  if (space?.status === "active")
    return <Channels key={space.subdomain} space={space.subdomain} company={space.companyName} />;
  return (
    <SpaceTab title={t("title")} right={<ActivityBell />}>
      {space ? <EmptyState icon={MessagesSquare} title={status(space.status)} body={t("notOpen")} /> : <NoSpaceState />}
    </SpaceTab>
  );
}

const openThread = (space: string, channel: number) => openScreen(`/erp/${space}/discussions/${channel}`);

function Channels({ space, company }: { space: string; company: string }) {
  const t = useTranslations("erp.discussions");
  const query = useChannels(space);
  useRefetchOnFocus(discussionsKeys.channels(space)); // a thread that was open has moved on
  const startChat = useStartChat(space);
  const picker = useSheet();
  const create = () => picker.open();
  useCreateAction({ label: t("new"), network: "required", onPress: create });

  const channels = query.data ?? [];
  const isTeams = ({ kind }: { kind: string }) => kind === "channel";
  const items = [...channels.filter(isTeams), ...channels.filter((channel) => !isTeams(channel))];
  const unread = unreadIn(channels);
  return (
    <SpaceTab scroll={false} right={<ActivityBell />}>
      <RowList
        list={{ items, refresh: query.refetch }}
        heading={(channel) => t(isTeams(channel) ? "sections.channels" : "sections.direct")}
        inset={CHANNEL_INSET}
        header={
          <View style={styles.title}>
            <ScreenTitle
              eyebrow={company}
              title={t("title")}
              lead={unread ? t("leadUnread", { count: unread }) : t("lead")}
            />
          </View>
        }
        fallback={
          <ListFallback
            query={query}
            rows={4}
            empty={{
              icon: MessagesSquare,
              title: t("emptyList"),
              body: t("emptyListBody"),
              action: { label: t("new"), icon: SquarePen, onPress: create },
            }}
          />
        }
      >
        {(channel) => <ChannelRow channel={channel} onOpen={(id) => openThread(space, id)} />}
      </RowList>
      <PeoplePicker
        visible={picker.visible}
        onClose={picker.onClose}
        title={t("newTitle")}
        space={space}
        source="discussions"
        selected={[]}
        single
        onDone={([person]) => {
          picker.onClose();
          if (person) void startChat(person);
        }}
      />
    </SpaceTab>
  );
}

/** Opens the conversation with a colleague, which the space begins if there is none. */
function useStartChat(space: string) {
  const t = useTranslations("erp.discussions");
  const errorText = useErrorText();
  const asker = useAsker();
  return async ({ partnerId }: Person) => {
    if (!isOnline()) return toast.show({ message: t("newOffline"), tone: "danger", about: "new chat" });
    const asked = asker();
    // A key of its own each time: asked again, the space names the same conversation, where a repeat would name none.
    const sent = await onlineWrite({
      method: "POST",
      path: `/erp/${space}/discussions/chats`,
      body: { partnerId },
    }).then(
      (result) => ({ chat: result.status === "sent" ? (result.data as { id: number }) : undefined }),
      (failure: unknown) => ({ failure }),
    );
    if (asked.isOver()) return;
    void refreshed(discussionsKeys.channels(space));
    if ("failure" in sent) return toast.show({ message: errorText(sent.failure), tone: "danger", about: "new chat" });
    toast.clear("new chat");
    if (sent.chat && asked.isInFront()) openThread(space, sent.chat.id);
  };
}

const styles = StyleSheet.create({ title: { paddingTop: spacing.lg } });
