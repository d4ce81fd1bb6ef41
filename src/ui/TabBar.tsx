import type { BottomTabBarProps } from "expo-router/js-tabs";
import { type ReactNode, type Ref, useState } from "react";
import { StyleSheet, View } from "react-native";
import type { Icon } from "./icon";
import { T } from "./T";
import { TabItem } from "./TabItem";
import { colors, ICON_STROKE, iconSize, radius } from "./theme";
import { useToastOffset } from "./toast";

type DrawIcon = (props: { focused: boolean; color: string; size: number }) => ReactNode;

/** An item among the tabs that opens something in place of a screen. */
export type TabBarButton = {
  index: number;
  label: string;
  accessibilityLabel?: string;
  icon: DrawIcon;
  expanded: boolean;
  onPress: () => void;
};

export type TabBarProps = Pick<BottomTabBarProps, "state" | "descriptors" | "navigation" | "insets"> & {
  button?: TabBarButton;
  buttonRef?: Ref<View>;
  onHeight?: (height: number) => void;
};

export function TabBar({ state, descriptors, navigation, insets, button, buttonRef, onHeight }: TabBarProps) {
  const [height, setHeight] = useState<number | null>(null);
  useToastOffset(height);

  const items = state.routes.map((route, index) => {
    const options = descriptors[route.key]!.options;
    if (StyleSheet.flatten(options.tabBarItemStyle)?.display === "none") return null;
    const isActive = index === state.index;
    const focused = isActive && !button?.expanded;
    const press = () => {
      const event = navigation.emit({ type: "tabPress", target: route.key, canPreventDefault: true });
      if (!isActive && !event.defaultPrevented) navigation.navigate(route.name, route.params);
    };
    return (
      <TabItem
        key={route.key}
        label={typeof options.tabBarLabel === "string" ? options.tabBarLabel : (options.title ?? route.name)}
        focused={focused}
        badge={options.tabBarBadge === undefined ? undefined : String(options.tabBarBadge)}
        accessibilityLabel={options.tabBarAccessibilityLabel}
        icon={options.tabBarIcon?.({ focused, color: inkOf(focused), size: iconSize.lg })}
        onPress={press}
        onLongPress={() => navigation.emit({ type: "tabLongPress", target: route.key })}
      />
    );
  });
  if (button) {
    const { index, label, accessibilityLabel, icon, expanded, onPress } = button;
    items.splice(
      index,
      0,
      <TabItem
        key="button"
        ref={buttonRef}
        role="button"
        label={label}
        focused={expanded}
        accessibilityLabel={accessibilityLabel}
        icon={icon({ focused: expanded, color: inkOf(expanded), size: iconSize.lg })}
        onPress={onPress}
      />,
    );
  }
  return (
    <View
      role="tablist"
      onLayout={({ nativeEvent }) => {
        const measured = Math.round(nativeEvent.layout.height);
        setHeight(measured);
        onHeight?.(measured);
      }}
      style={[
        styles.bar,
        { paddingBottom: Math.max(insets.bottom, 8), paddingLeft: insets.left, paddingRight: insets.right },
      ]}
    >
      {items}
    </View>
  );
}

const inkOf = (isFocused: boolean) => (isFocused ? colors.primary : colors.mutedForeground);

/** For a tab's options. */
export const tabIcon =
  (Icon: Icon) =>
  ({ color }: { color: unknown }) => (
    <Icon
      size={iconSize.md}
      strokeWidth={ICON_STROKE}
      color={typeof color === "string" ? color : colors.mutedForeground}
      aria-hidden
    />
  );

/** A person's initial in a disc; the icon when there is none. */
export const initialTabIcon = (initial: string | undefined, Icon: Icon) =>
  initial
    ? ({ focused }: { focused: boolean }) => (
        <View style={[styles.disc, focused && styles.discFocused]}>
          <T
            variant="captionStrong"
            color={focused ? colors.primaryForeground : colors.inkSoft}
            allowFontScaling={false}
            style={styles.initial}
          >
            {initial}
          </T>
        </View>
      )
    : tabIcon(Icon);

const styles = StyleSheet.create({
  bar: {
    flexDirection: "row",
    paddingTop: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
    backgroundColor: colors.card,
  },
  disc: {
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.pill,
    backgroundColor: colors.muted,
  },
  discFocused: { backgroundColor: colors.primary },
  initial: { fontSize: 12, lineHeight: 16 },
});
