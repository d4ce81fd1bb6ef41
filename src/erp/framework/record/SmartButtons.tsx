import type { Href } from "expo-router";
import { useState } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { RecordLink } from "@/contract/fields";
import { openScreen } from "@/erp/framework/open";
import type { Icon } from "@/ui/icon";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { useGutter } from "@/ui/Screen";
import { Sheet } from "@/ui/Sheet";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, spacing } from "@/ui/theme";

export type LinkTarget = {
  icon: Icon;
  label(count: number): string;
  href(id: number): Href;
  state?(state: string): string | undefined; // of an item, for its pill
};

/** The records linked to this one: a tile for each kind, which opens the one there is or lets choose. */
export function SmartButtons({ links, targets }: { links: RecordLink[]; targets: Record<string, LinkTarget> }) {
  const t = useTranslations("app.form.links");
  const gutter = useGutter();
  const [chosen, setChosen] = useState<RecordLink>(); // stays while the sheet closes over its rows
  const [isOpen, setOpen] = useState(false);
  const shown = links.filter(({ key, count }) => count > 0 && targets[key]);
  if (!shown.length) return null;

  const press = (link: RecordLink) => {
    const { key, count, items } = link;
    if (count === 1 && items.length === 1) return openScreen(targets[key]!.href(items[0]!.id));
    setChosen(link);
    setOpen(true);
  };
  const target = chosen && targets[chosen.key];
  return (
    <>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={{ marginHorizontal: -gutter, flexGrow: 0 }}
        contentContainerStyle={[styles.strip, { paddingHorizontal: gutter }]}
      >
        {shown.map((link) => (
          <Tile key={link.key} link={link} target={targets[link.key]!} onPress={() => press(link)} />
        ))}
      </ScrollView>
      <Sheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        title={target?.label(chosen!.count) ?? ""}
        description={t("choose")}
      >
        <ListGroup inset={16}>
          {(target ? chosen!.items : []).map(({ id, label, state }) => (
            <ListRow
              key={id}
              title={label}
              titleLines={2}
              pill={state && target?.state?.(state)}
              onPress={() => {
                setOpen(false);
                openScreen(target!.href(id));
              }}
            />
          ))}
        </ListGroup>
      </Sheet>
    </>
  );
}

type TileProps = { link: RecordLink; target: LinkTarget; onPress: () => void };

function Tile({ link: { count }, target: { icon: Icon, label }, onPress }: TileProps) {
  const t = useTranslations("app.form.links");
  const name = label(count);
  return (
    <Pressable
      role="button"
      aria-label={t("open", { label: `${count} ${name}` })}
      onPress={onPress}
      style={({ pressed }) => [styles.tile, pressed && styles.pressed]}
    >
      <View style={styles.head}>
        <Icon size={18} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
        <T variant="num">{count}</T>
      </View>
      <T variant="caption" color={colors.mutedForeground} numberOfLines={2}>
        {name}
      </T>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  strip: { gap: spacing.sm },
  tile: { ...surface, minWidth: 104, maxWidth: 168, minHeight: 64, padding: spacing.md, gap: 4 },
  pressed: { backgroundColor: colors.muted },
  head: { flexDirection: "row", alignItems: "center", gap: 6 },
});
