import { router } from "expo-router";
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import { type ReactNode, type Ref, useState } from "react";
import {
  Animated,
  KeyboardAvoidingView,
  Platform,
  ScrollView,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { IconButton } from "./IconButton";
import { PullToRefresh } from "./PullToRefresh";
import { ScreenTitle } from "./ScreenTitle";
import { forgetTouch, isSecondTap } from "./secondTap";
import { T } from "./T";
import { useCreateReserve, useTabBarInset } from "./tabInsets";
import { colors, GUTTER, HIT, spacing } from "./theme";
import { useToastOffset } from "./toast";
import { useBottomInset } from "./useKeyboardShown";

export type ScreenProps = {
  title?: string;
  eyebrow?: string;
  titleSize?: "md" | "lg";
  lead?: string;
  headerAccessory?: ReactNode; // under the title
  label?: string; // centred in the bar
  barCenter?: ReactNode;
  back?: true | (() => void);
  actions?: ReactNode;
  footer?: ReactNode;
  scroll?: boolean; // false: the caller's own list draws title, gutter and bottom reserve
  refreshing?: boolean;
  onRefresh?: () => void;
  edges?: ("top" | "bottom")[];
  contentStyle?: StyleProp<ViewStyle>;
  scrollRef?: Ref<ScrollView>;
  children?: ReactNode;
};

const isWeb = Platform.OS === "web";
const Scrolling = isWeb ? ScrollView : Animated.ScrollView; // only a phone follows the scrolling on another thread
const WIDE = 600; // a window from this width on has the larger gutter

export function useGutter(): number {
  return useWindowDimensions().width >= WIDE ? 24 : GUTTER;
}

/** One screen back; without a history, the start. */
export function goBack(): void {
  if (router.canGoBack()) router.back();
  else router.replace("/");
}

/** No second tap on what opened the screen closes it again. Whoever steps back twice in a row means it. */
function stepBack(leave: () => void): void {
  if (isSecondTap()) return;
  forgetTouch();
  leave();
}

/** What must stay free under a scrolling body without a footer. */
export function useBottomReserve(hasBottomEdge = true): number {
  const { bottom } = useSafeAreaInsets();
  const isInTabs = useTabBarInset() !== null; // the tab bar keeps clear of the phone's edge itself
  return (hasBottomEdge && !isInTabs ? bottom : 0) + Math.max(spacing.xxl, useCreateReserve());
}

/** The frame of nearly every screen: bar, title that fades into it, body, footer. */
export function Screen({
  title,
  eyebrow,
  titleSize = "md",
  lead,
  headerAccessory,
  label,
  barCenter,
  back,
  actions,
  footer,
  scroll = true,
  refreshing = false,
  onRefresh,
  edges = ["top", "bottom"],
  contentStyle,
  scrollRef,
  children,
}: ScreenProps) {
  const insets = useSafeAreaInsets();
  const bottomInset = useBottomInset();
  const gutter = useGutter();
  const tabBar = useTabBarInset();
  const hasBottomEdge = edges.includes("bottom");
  const reserve = useBottomReserve(hasBottomEdge);
  const [offset] = useState(() => new Animated.Value(0));
  const [footerHeight, setFooterHeight] = useState<number | null>(null);
  useToastOffset(footer && footerHeight !== null ? footerHeight + (tabBar ?? 0) : null);

  const pull = onRefresh && <PullToRefresh refreshing={refreshing} onRefresh={onRefresh} />;
  const hasBar = !!(back || actions || label || barCenter);
  const bottom = hasBottomEdge && tabBar === null ? bottomInset : 0;
  const compactTitle = (
    <Animated.View
      aria-hidden
      style={{
        maxWidth: "100%",
        opacity:
          scroll && title ? offset.interpolate({ inputRange: [24, 56], outputRange: [0, 1], extrapolate: "clamp" }) : 0,
      }}
    >
      <T variant="heading" numberOfLines={1} style={styles.compact}>
        {title ?? ""}
      </T>
    </Animated.View>
  );
  return (
    <KeyboardAvoidingView
      behavior="padding"
      style={[
        styles.frame,
        {
          paddingTop: edges.includes("top") ? insets.top : 0,
          paddingLeft: insets.left,
          paddingRight: insets.right,
        },
      ]}
    >
      {hasBar && (
        <Bar
          back={back}
          actions={actions}
          gutter={gutter}
          center={barCenter ?? (label ? <BarLabel text={label} /> : compactTitle)}
        />
      )}
      {scroll ? (
        <Scrolling
          ref={scrollRef}
          keyboardShouldPersistTaps="handled"
          // A browser scrolls by itself to the field that takes the focus, which would take it away again.
          keyboardDismissMode={isWeb ? "none" : "on-drag"}
          scrollEventThrottle={16}
          onScroll={Animated.event([{ nativeEvent: { contentOffset: { y: offset } } }], {
            useNativeDriver: !isWeb,
          })}
          refreshControl={isWeb ? undefined : pull}
          contentContainerStyle={[
            styles.content,
            {
              paddingHorizontal: gutter,
              paddingTop: hasBar ? spacing.xs : spacing.lg,
              paddingBottom: footer ? spacing.xxl : reserve,
            },
            contentStyle,
          ]}
        >
          {isWeb && title && pull}
          {title ? (
            <ScreenTitle title={title} eyebrow={eyebrow} lead={lead} size={titleSize}>
              {headerAccessory}
            </ScreenTitle>
          ) : (
            headerAccessory
          )}
          {children}
        </Scrolling>
      ) : (
        <View style={styles.plain}>{children}</View>
      )}
      {footer && (
        <View
          style={[styles.footer, { paddingHorizontal: gutter, paddingBottom: Math.max(bottom, 12) }]}
          onLayout={({ nativeEvent }) => setFooterHeight(Math.round(nativeEvent.layout.height))}
        >
          {footer}
        </View>
      )}
    </KeyboardAvoidingView>
  );
}

type BarProps = Pick<ScreenProps, "back" | "actions"> & { center: ReactNode; gutter: number };

function Bar({ back, actions, center, gutter }: BarProps) {
  const t = useTranslations("app.ui.common");
  const leave = typeof back === "function" ? back : goBack;
  return (
    <View style={[styles.bar, { paddingHorizontal: gutter }]}>
      {back ? (
        <IconButton icon={ArrowLeft} label={t("back")} onPress={() => stepBack(leave)} />
      ) : (
        <View style={styles.slot} />
      )}
      <View style={styles.center}>{center}</View>
      {actions ? <View style={styles.actions}>{actions}</View> : <View style={styles.slot} />}
    </View>
  );
}

const BarLabel = ({ text }: { text: string }) => (
  <T variant="smallStrong" color={colors.mutedForeground} numberOfLines={1} role="heading">
    {text}
  </T>
);

const styles = StyleSheet.create({
  frame: { flex: 1, backgroundColor: colors.background },
  bar: { minHeight: 64, paddingTop: 4, flexDirection: "row", alignItems: "center", gap: 8 },
  slot: { width: HIT },
  center: { flex: 1, alignItems: "center" },
  compact: { paddingHorizontal: 4 },
  actions: { flexDirection: "row", gap: 8 },
  content: { width: "100%", maxWidth: 720, alignSelf: "center", gap: spacing.xl },
  plain: { flex: 1 },
  footer: {
    paddingTop: 12,
    gap: 8,
    backgroundColor: colors.card,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
  },
});
