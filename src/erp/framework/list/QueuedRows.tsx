import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { StyleSheet, View } from "react-native";
import type { GroupText } from "@/erp/framework/texts";
import type { OutboxItem } from "@/offline/outbox/records";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { colors, radius } from "@/ui/theme";

/** What was made here without a network, and isn't in the space yet. */
type QueuedRowsProps = { items?: OutboxItem[]; text: GroupText; title?: string; lead?: string };

export function QueuedRows({ items = [], text, title = text("queuedTitle"), lead }: QueuedRowsProps) {
  if (!items.length) return null;
  return (
    <Section title={title} description={lead ?? text("queuedLead")}>
      <View style={styles.frame}>
        {items.map(({ id, label }) => (
          <ListRow
            key={id}
            icon={CloudUpload}
            title={label}
            titleLines={2}
            accessibilityLabel={`${label}, ${text("queued") ?? title}`}
          />
        ))}
      </View>
    </Section>
  );
}

const styles = StyleSheet.create({
  frame: { borderWidth: 1, borderStyle: "dashed", borderColor: colors.input, borderRadius: radius.xl },
});
