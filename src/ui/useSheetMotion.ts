import { useEffect, useState } from "react";
import { Animated, Easing, Platform } from "react-native";
import { motion } from "./theme";
import { useDragDown } from "./useDragDown";
import { useReducedMotion } from "./useReducedMotion";

type SheetMotionOptions = {
  visible: boolean;
  travel: number; // points that the panel rises by
  onClose: () => void; // asked to close, by a drag or through `ask`: the caller decides
  dismissible?: boolean;
};

const FAR = 96; // points: a drag that asks to close
const QUICK = 900; // points a second: a flick that does

const slide = (value: Animated.Value, toValue: number, isEntering: boolean) =>
  Animated.timing(value, {
    toValue,
    duration: isEntering ? motion.base : motion.fast,
    easing: isEntering ? Easing.out(Easing.cubic) : Easing.in(Easing.cubic),
    useNativeDriver: Platform.OS !== "web",
  });

/** How a panel rises from below, follows a finger down and slides away. It stays mounted until it is gone. */
export function useSheetMotion({ visible, travel, onClose, dismissible = true }: SheetMotionOptions) {
  const isReduced = useReducedMotion();
  const [isMounted, setMounted] = useState(visible);
  const [progress] = useState(() => new Animated.Value(0));
  const [drag] = useState(() => new Animated.Value(0));
  if (visible && !isMounted) setMounted(true);
  useEffect(() => {
    if (!isMounted) return; // most sheets of a screen never open
    if (visible) drag.setValue(0);
    slide(progress, visible ? 1 : 0, visible).start(({ finished }) => {
      if (finished && !visible) setMounted(false);
    });
  }, [visible, isMounted, progress, drag]);

  const ask = () => {
    if (dismissible && visible) onClose();
  };
  const head = useDragDown(
    dismissible && visible,
    (distance) => drag.setValue(distance),
    (distance, speed) => {
      if (distance > FAR || speed > QUICK) ask();
      else slide(drag, 0, true).start();
    },
  );
  const rise = progress.interpolate({ inputRange: [0, 1], outputRange: [travel, 0] });
  const panel = isReduced
    ? { opacity: progress, transform: [{ translateY: drag }] }
    : { transform: [{ translateY: Animated.add(rise, drag) }] };
  return { isMounted, ask, scrim: { opacity: progress }, panel, head };
}
