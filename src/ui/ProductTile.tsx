import type { ImageSource } from "expo-image";
import Plus from "lucide-react-native/icons/plus";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { shortCount } from "./CountBadge";
import { initials } from "./initials";
import { Picture } from "./Picture";
import { say } from "./say";
import { surface } from "./surface";
import { FIT_LINE, T } from "./T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "./theme";
import { useMoneyFormat } from "./useMoneyFormat";

export type ProductTileProps = {
  name: string;
  price: string;
  quantity?: number;
  image?: ImageSource | null;
  imageUri?: string;
  onPress?: () => void;
  onLongPress?: () => void;
  disabled?: boolean;
  accessibilityLabel?: string;
};

/** One product of the till's grid, with how many of it are in the cart. */
export const ProductTile = memo(function ProductTile(props: ProductTileProps) {
  const { name, price, quantity = 0, image, imageUri, onPress, onLongPress, disabled } = props;
  const { number } = useMoneyFormat();
  const isInCart = quantity > 0;
  return (
    <Pressable
      role="button"
      aria-label={props.accessibilityLabel ?? say(name, price, isInCart && quantity)}
      aria-disabled={!!disabled}
      disabled={disabled}
      onPress={onPress}
      onLongPress={onLongPress}
      style={({ pressed }) => [styles.tile, pressed && styles.pressed, disabled && styles.off]}
    >
      <View style={styles.picture}>
        <Picture source={image ?? imageUri} fade={150}>
          <T variant="title" color={colors.secondaryForeground} maxFontSizeMultiplier={1.2}>
            {initials(name)}
          </T>
        </Picture>
      </View>
      <T variant="smallStrong" numberOfLines={2} maxFontSizeMultiplier={1.4} style={styles.name}>
        {name}
      </T>
      <View style={styles.foot}>
        <T variant="num" {...FIT_LINE} minimumFontScale={0.6} style={styles.price}>
          {price}
        </T>
        <View style={[styles.disc, isInCart && styles.inCart]}>
          {isInCart ? (
            <T variant="num" color={colors.primaryForeground} maxFontSizeMultiplier={1.2}>
              {shortCount(quantity, (count) => number(count, 3))}
            </T>
          ) : (
            <Plus size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
          )}
        </View>
      </View>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  tile: { ...surface, flex: 1, gap: spacing.sm, padding: spacing.sm },
  pressed: { backgroundColor: colors.muted },
  off: { opacity: 0.5 },
  picture: {
    height: 80,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
    borderRadius: radius.lg,
    borderCurve: "continuous",
    backgroundColor: colors.tile,
  },
  name: { minHeight: 19 },
  foot: {
    minHeight: 32,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    gap: 4,
    marginTop: "auto",
  },
  price: { flexShrink: 1, minWidth: 0 },
  disc: {
    minWidth: 32,
    height: 32,
    paddingHorizontal: 6,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: colors.input,
  },
  inCart: { borderColor: colors.primary, backgroundColor: colors.primary },
});
