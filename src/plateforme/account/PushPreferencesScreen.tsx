import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import BellOff from "lucide-react-native/icons/bell-off";
import CloudOff from "lucide-react-native/icons/cloud-off";
import MessageSquare from "lucide-react-native/icons/message-square";
import SquareCheck from "lucide-react-native/icons/square-check";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { PushPreferences } from "@/contract/push";
import { api } from "@/core/api";
import { QueryState } from "@/erp/framework/states";
import { useConnectivity } from "@/offline/connectivity";
import { putAnswer, read, refreshed } from "@/offline/reads";
import { type Asked, useAsker } from "@/offline/useAsker";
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
type Change = { choice: Choice; asked: Asked };

/** What rings the person's phones. A change shows at once, and goes back where the platform refuses it. */
export function usePushPreferences() {
  const saveFailed = useTranslations("app.push")("saveFailed");
  const client = useQueryClient();
  const asker = useAsker();
  const query = useQuery(read<PushPreferences>(PUSH_PREFERENCES_KEY, "/push/preferences"));
  const isLast = () => client.isMutating({ mutationKey: PUSH_PREFERENCES_KEY }) === 1; // no later change waits
  const { mutate } = useMutation({
    mutationKey: PUSH_PREFERENCES_KEY,
    scope: { id: "push preferences" }, // one after the other
    async mutationFn({ choice, asked }: Change) {
      if (asked.isOver()) throw new Error("This choice is not of who is signed in now.");
      return api<PushPreferences>("/push/preferences", { method: "PUT", body: choice });
    },
    async onMutate({ choice }) {
      await client.cancelQueries({ queryKey: PUSH_PREFERENCES_KEY });
      const before = client.getQueryData<PushPreferences>(PUSH_PREFERENCES_KEY);
      client.setQueryData<PushPreferences>(PUSH_PREFERENCES_KEY, before && { ...before, ...choice });
      return before;
    },
    onSuccess(answer, { asked }) {
      if (!asked.isOver() && isLast()) putAnswer(PUSH_PREFERENCES_KEY, answer);
    },
    onError(_, { choice, asked }, before) {
      if (asked.isOver()) return;
      toast.show({ message: saveFailed, tone: "danger", about: "push" });
      const former = Object.fromEntries(Object.keys(choice).map((name) => [name, before?.[name as keyof Choice]]));
      client.setQueryData<PushPreferences>(PUSH_PREFERENCES_KEY, (now) => now && before && { ...now, ...former });
      if (isLast()) void refreshed(PUSH_PREFERENCES_KEY);
    },
  });
  return { query, update: (choice: Choice) => mutate({ choice, asked: asker() }) };
}

export function PushPreferencesScreen() {
  const t = useTranslations("app.push");
  const { online } = useConnectivity();
  const { query, update } = usePushPreferences();
  const chosen = query.data;
  const toggle = (choice: Choice) =>
    online ? update(choice) : toast.show({ message: t("offlineReason"), about: "push" });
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
            onPress={() => toggle({ chatMessages: !chosen.chatMessages })}
          />
          <SwitchRow
            icon={SquareCheck}
            title={t("activities.title")}
            subtitle={t("activities.hint")}
            value={chosen.activityAssigned}
            unavailable={!online}
            onPress={() => toggle({ activityAssigned: !chosen.activityAssigned })}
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
