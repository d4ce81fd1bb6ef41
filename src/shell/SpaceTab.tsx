import { useScrollToTop } from "expo-router";
import { type ReactNode, useRef } from "react";
import { type ScrollView, StyleSheet, View } from "react-native";
import { Screen, type ScreenProps } from "@/ui/Screen";
import { colors } from "@/ui/theme";
import { SpaceBar } from "./bar/SpaceBar";

export type TabFrameProps = Pick<
  ScreenProps,
  "title" | "eyebrow" | "lead" | "scroll" | "refreshing" | "onRefresh" | "children"
> & { right?: ReactNode }; // at the end of the bar: the bell, as a rule

/** The frame of a screen in the tabs of a space. A press on the tab in front scrolls it to its top. */
export function SpaceTab({ right, ...screen }: TabFrameProps) {
  const scrollRef = useRef<ScrollView>(null);
  useScrollToTop(scrollRef);
  return (
    <View style={styles.frame}>
      <SpaceBar right={right} />
      <Screen edges={[]} titleSize="lg" scrollRef={scrollRef} {...screen} />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1, backgroundColor: colors.background } });
