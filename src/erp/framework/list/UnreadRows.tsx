import type { QueryKey } from "@tanstack/react-query";
import Check from "lucide-react-native/icons/check";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { type Unread, useWaiting } from "@/erp/framework/writes/useWaiting";
import { Lasting } from "@/ui/Lasting";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { colors, radius } from "@/ui/theme";

export type UnreadRowsProps = {
  path: string; // where they are made
  read: QueryKey; // the list, as it was read
  holds?(write: Unread): boolean; // which of them belong to the list; all
  title?: string; // over what waits
  lead?: string;
};

/**
 * What was made on this phone, and isn't in its list yet. Only what waits for the network is said to wait. What is on its way
 * mostly stands in the list a moment later: it would only push the rows down and up again.
 */
export function UnreadRows({ path, read, holds, title, lead }: UnreadRowsProps) {
  const t = useTranslations("app.form.unread");
  const items = useWaiting(path, read, "POST").filter((write) => write.path === path && (!holds || holds(write)));
  const waiting = items.filter(({ phase }) => phase === "waiting");
  const others = items.filter(({ phase }) => phase !== "waiting");
  const [stood, setStood] = useState<string[]>([]); // what waited here is still looked for once it was sent
  const news = waiting.flatMap(({ id }) => (stood.includes(id) ? [] : [id]));
  if (news.length) setStood([...stood, ...news]);
  const staying = others.filter(({ id }) => stood.includes(id));
  const passing = others.filter(({ id }) => !stood.includes(id));
  return (
    <>
      <Lasting stage={passing.map(({ phase }) => phase).join()}>
        {passing.length > 0 && <Rows items={passing} />}
      </Lasting>
      {staying.length > 0 && <Rows items={staying} />}
      {waiting.length > 0 && (
        <Section title={title ?? t("waiting")} description={lead ?? t("waitingLead")}>
          <Rows items={waiting} />
        </Section>
      )}
    </>
  );
}

function Rows({ items }: { items: Unread[] }) {
  const t = useTranslations("app.form.unread");
  return (
    <View style={styles.frame}>
      {items.map(({ id, label, phase }) => (
        <ListRow
          key={id}
          icon={phase === "sent" ? Check : CloudUpload}
          title={label}
          titleLines={2}
          subtitle={phase === "waiting" ? undefined : t(phase)}
          accessibilityLabel={`${label}, ${t(phase)}`}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { borderWidth: 1, borderStyle: "dashed", borderColor: colors.input, borderRadius: radius.xl },
});
