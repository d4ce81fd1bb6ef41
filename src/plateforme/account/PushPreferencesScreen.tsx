import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import BellOff from "lucide-react-native/icons/bell-off";
import CloudOff from "lucide-react-native/icons/cloud-off";
import MessageSquare from "lucide-react-native/icons/message-square";
import SquareCheck from "lucide-react-native/icons/square-check";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { PushPreferences } from "@/contract/push";
import { api } from "@/core/api";
import { sessions } from "@/core/auth/auth";
import { QueryState } from "@/erp/framework/states";
import { useConnectivity } from "@/offline/connectivity";
import { read } from "@/offline/reads";
import { Card } from "@/ui/Card";
import type { Icon } from "@/ui/icon";
import { ListGroup } from "@/ui/ListGroup";
import { Screen } from "@/ui/Screen";
import { SwitchRow } from "@/ui/SwitchRow";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";

export const PUSH_PREFERENCES_KEY = ["push", "preferences"] as const;
type Choice = Partial<Pick<PushPreferences, "chatMessages" | "activityAssigned">>;

/** What rings the person's phones. A change shows at once, and goes back where the platform refuses it. */
export function usePushPreferences() {
  const client = useQueryClient();
  const query = useQuery(read<PushPreferences>(PUSH_PREFERENCES_KEY, "/push/preferences"));
  const update = useMutation({
    mutationFn: (body: Choice) => api<PushPreferences>("/push/preferences", { method: "PUT", body }),
    async onMutate(choice) {
      await client.cancelQueries({ queryKey: PUSH_PREFERENCES_KEY });
      const before = client.getQueryData<PushPreferences>(PUSH_PREFERENCES_KEY);
      if (before) client.setQueryData(PUSH_PREFERENCES_KEY, { ...before, ...choice });
      const session = sessions.current();
      // An answer may come when somebody else has signed in.
      const put = (next?: PushPreferences) =>
        next && session === sessions.current() && client.setQueryData(PUSH_PREFERENCES_KEY, next);
      return { put, before };
    },
    onSuccess: (answer, _, { put }) => put(answer),
    onError: (_, __, held) => held?.put(held.before),
  });
  return { query, update };
}

export function PushPreferencesScreen() {
  const t = useTranslations("app.push");
  const { online } = useConnectivity();
  const { query, update } = usePushPreferences();
  const chosen = query.data;
  const change = (choice: Choice) => {
    if (!online) return toast.show({ message: t("offlineReason"), about: "push" });
    const tell = () => toast.show({ message: t("saveFailed"), tone: "danger", about: "push" });
    update.mutate(choice, { onError: tell });
  };
  return (
    <Screen back title={t("title")} lead={t("lead")}>
      <QueryState query={query} rows={2} avatar={false} />
      {chosen?.simulated && (
        <Card accessible>
          <Note icon={BellOff} text={t("simulated")} />
        </Card>
      )}
      {chosen && (
        <ListGroup>
          <SwitchRow
            icon={MessageSquare}
            title={t("chats.title")}
            subtitle={t("chats.hint")}
            value={chosen.chatMessages}
            unavailable={!online}
            onPress={() => change({ chatMessages: !chosen.chatMessages })}
          />
          <SwitchRow
            icon={SquareCheck}
            title={t("activities.title")}
            subtitle={t("activities.hint")}
            value={chosen.activityAssigned}
            unavailable={!online}
            onPress={() => change({ activityAssigned: !chosen.activityAssigned })}
          />
        </ListGroup>
      )}
      {chosen && !online && <Note icon={CloudOff} text={t("offlineReason")} />}
    </Screen>
  );
}

const Note = ({ icon: Icon, text }: { icon: Icon; text: string }) => (
  <View style={styles.note}>
    <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
    <T variant="small" color={colors.inkSoft} style={styles.text}>
      {text}
    </T>
  </View>
);

const styles = StyleSheet.create({
  note: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  text: { flex: 1 },
});
