import type { QueryKey } from "@tanstack/react-query";
import Check from "lucide-react-native/icons/check";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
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
  return (
    <>
      <Lasting>{others.length > 0 && <Rows items={others} />}</Lasting>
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
