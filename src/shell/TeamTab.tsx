import { StyleSheet, View } from "react-native";
import { useAuth } from "@/core/auth";
import { Screen } from "@/ui/Screen";
import { colors } from "@/ui/theme";
import { TeamBar } from "./bar/TeamBar";
import type { TabFrameProps } from "./SpaceTab";

/** The frame of a screen in the tabs of the platform team's console. */
export function TeamTab({ right, ...screen }: TabFrameProps) {
  const { principal } = useAuth();
  return (
    <View style={styles.frame}>
      <TeamBar roles={principal?.kind === "account" ? principal.roles : []} right={right} />
      <Screen edges={[]} titleSize="lg" {...screen} />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1, backgroundColor: colors.background } });
