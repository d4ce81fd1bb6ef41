import Package from "lucide-react-native/icons/package";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { useErpImage } from "@/erp/framework";
import { Picture } from "@/ui/Picture";
import { colors, ICON_STROKE, iconSize, radius } from "@/ui/theme";

type ProductImageProps = {
  space: string;
  id: number | null; // null: not made yet
  hasImage: boolean;
  version?: string | null;
  uri?: string; // a photo on this phone, which goes first
  size?: number;
};

const SMALL = 128; // pixels: the space makes pictures of two sizes
const LARGE = 256;
const FADE = 120; // milliseconds

export const productImagePath = (space: string, id: number, version?: string | null, size = LARGE): string =>
  `/erp/${space}/images/product.product/${id}?size=${size}${version ? `&v=${version}` : ""}`;

/** A product's picture, or a package in its place. */
export const ProductImage = memo(function ProductImage(props: ProductImageProps) {
  const { space, id, hasImage, version, uri, size = 72 } = props;
  const path = !uri && hasImage && id !== null && productImagePath(space, id, version, size > 96 ? LARGE : SMALL);
  const stored = useErpImage(path);
  return (
    <View style={[styles.tile, { width: size, height: size }]} aria-hidden>
      <Picture source={uri ?? stored} fade={FADE}>
        <Package size={size >= 72 ? iconSize.lg : iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} />
      </Picture>
    </View>
  );
});

const styles = StyleSheet.create({
  tile: {
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
    borderRadius: radius.xl,
    borderCurve: "continuous",
    backgroundColor: colors.tile,
  },
});
