import { createContext, type ReactNode, use, useEffect, useState } from "react";
import {
  Animated,
  type DimensionValue,
  Easing,
  Platform,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from "react-native";
import { useTranslations } from "use-intl";
import { colors, radius as radii } from "./theme";
import { useReducedMotion } from "./useReducedMotion";

const InGroup = createContext(false);

const fade = (opacity: Animated.Value, toValue: number) =>
  Animated.timing(opacity, {
    toValue,
    duration: 850,
    easing: Easing.inOut(Easing.quad),
    useNativeDriver: Platform.OS !== "web",
  });

/** An opacity that breathes; still when `isOn` is false or the phone asks for less movement. */
function usePulse(isOn: boolean): Animated.Value {
  const isReduced = useReducedMotion();
  const [opacity] = useState(() => new Animated.Value(1));
  useEffect(() => {
    if (!isOn || isReduced) return;
    const pulse = Animated.loop(Animated.sequence([fade(opacity, 0.5), fade(opacity, 1)]));
    pulse.start();
    return () => {
      pulse.stop();
      opacity.setValue(1);
    };
  }, [isOn, isReduced, opacity]);
  return opacity;
}

type SkeletonProps = {
  width?: DimensionValue;
  height?: number;
  radius?: number;
  style?: StyleProp<ViewStyle>;
};

/** A block in the place of something that loads. */
export function Skeleton({ width = "100%", height = 14, radius = radii.sm, style }: SkeletonProps) {
  const opacity = usePulse(!use(InGroup));
  return <Animated.View style={[styles.block, { width, height, borderRadius: radius, opacity }, style]} />;
}

/** Blocks that pulse as one, and that a screen reader hears as one "loading". */
export function SkeletonGroup({ children, style }: { children?: ReactNode; style?: StyleProp<ViewStyle> }) {
  const t = useTranslations("app.ui.common");
  const opacity = usePulse(true);
  return (
    <Animated.View accessible role="progressbar" aria-label={t("loading")} aria-busy style={[style, { opacity }]}>
      <InGroup value={true}>{children}</InGroup>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ block: { backgroundColor: colors.muted } });
