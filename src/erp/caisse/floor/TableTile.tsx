import Users from "lucide-react-native/icons/users";
import { memo } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { StatusPill } from "@/ui/StatusPill";
import { dots, say } from "@/ui/say";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";

type TableTileProps = {
  id: number;
  name: string;
  seats: number;
  orders: number; // open at the table; 0: it is free
  amount: string | null;
  guests: number;
  since: string | null;
  loading: boolean; // it was tapped, and is being looked at
  unkept: boolean; // this phone holds changes that its order lacks
  onPress(id: number): void;
};

/** One table of the floor plan. */
export const TableTile = memo(function TableTile(props: TableTileProps) {
  const { id, name, seats, orders, amount, guests, since, loading, unkept, onPress } = props;
  const t = useTranslations("erp.caisse.floor");
  const isBusy = orders > 0;
  const detail = dots(
    orders > 1 && t("busy", { count: orders }),
    isBusy && guests > 0 && t("guests", { count: guests }),
    isBusy && since && t("since", { time: since }),
  );
  const state = say(isBusy && t("busy", { count: orders }), unkept ? t("unkept") : !isBusy && t("free"));
  return (
    <Pressable
      role="button"
      aria-busy={loading}
      aria-label={say(t("tableA11y", { name, state }), isBusy && amount, detail, t("seats", { count: seats }))}
      onPress={() => onPress(id)}
      style={({ pressed }) => [styles.tile, isBusy && styles.busy, pressed && styles.pressed]}
    >
      <View style={styles.head}>
        <T variant="bodyStrong" numberOfLines={1} maxFontSizeMultiplier={1.3} style={styles.name}>
          {name}
        </T>
        {loading ? (
          <ActivityIndicator size={iconSize.sm - 2} color={colors.primary} />
        ) : (
          <Users size={iconSize.sm - 2} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
        )}
        <T variant="numSmall" color={colors.mutedForeground} maxFontSizeMultiplier={1.3}>
          {seats}
        </T>
      </View>
      <StatusPill
        label={t(unkept ? "unkept" : isBusy ? "occupied" : "free")}
        tone={unkept ? "attention" : isBusy ? "info" : "neutral"}
        size="sm"
        dot={false}
      />
      {isBusy && amount && (
        <T variant="num" numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.7}>
          {amount}
        </T>
      )}
      {detail !== "" && (
        <T variant="caption" color={colors.mutedForeground} numberOfLines={3} maxFontSizeMultiplier={1.3}>
          {detail}
        </T>
      )}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  tile: { ...surface, flex: 1, gap: 6, padding: 10 },
  busy: { borderColor: colors.primaryLight },
  pressed: { backgroundColor: colors.muted },
  head: { flexDirection: "row", alignItems: "center", gap: spacing.xs },
  name: { flex: 1 },
});
