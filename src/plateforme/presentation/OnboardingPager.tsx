import ArrowLeft from "lucide-react-native/icons/arrow-left";
import ArrowRight from "lucide-react-native/icons/arrow-right";
import { memo, type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { Animated, Platform, ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { Button, type ButtonProps } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { Logo } from "@/ui/Logo";
import { useGutter } from "@/ui/Screen";
import { TITLE_FONT_SCALE } from "@/ui/ScreenTitle";
import { T, useFontScale } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { useHardwareBack } from "@/ui/useHardwareBack";
import { useReducedMotion } from "@/ui/useReducedMotion";
import { Dots } from "./Dots";

export type PresentationPage = {
  key: string;
  eyebrow: string;
  title: string;
  body: string;
  art: ReactNode;
  extra?: ReactNode;
};
type Action = Pick<ButtonProps, "label" | "icon" | "loading"> & { onPress: () => void };
type OnboardingPagerProps = {
  pages: PresentationPage[];
  primary: Action; // on the last page
  secondary?: Action;
  onSkip: () => void;
  initialPage?: number;
};

const TEXT_FIRST = 800; // points of height, at the ordinary font size
const WIDEST = 520; // points, between the gutters
const isWeb = Platform.OS === "web";

const column = (gutter: number) =>
  ({ width: "100%", maxWidth: WIDEST + 2 * gutter, alignSelf: "center", paddingHorizontal: gutter }) as const;

/** Pages to swipe through; the last one leads on. */
export function OnboardingPager({ pages, primary, secondary, onSkip, initialPage = 0 }: OnboardingPagerProps) {
  const t = useTranslations("app.onboarding");
  const insets = useSafeAreaInsets();
  const gutter = useGutter();
  const within = (page: number) => Math.min(pages.length - 1, Math.max(0, Math.trunc(page)));
  const { current, width, offset, pager, goTo } = usePages(within(initialPage), within);
  const isLast = current === pages.length - 1;
  return (
    <View
      aria-label={t("label")}
      style={[
        styles.screen,
        {
          paddingTop: insets.top,
          paddingLeft: insets.left,
          paddingRight: insets.right,
          paddingBottom: Math.max(insets.bottom, spacing.md) + spacing.xs,
        },
      ]}
    >
      <View style={[styles.bar, { paddingHorizontal: gutter }]}>
        <Logo height={26} />
        <Button label={t("skip")} variant="ghost" size="md" accessibilityHint={t("skipHint")} onPress={onSkip} />
      </View>
      <Animated.ScrollView
        horizontal
        pagingEnabled
        bounces={false}
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        style={styles.area}
        {...pager}
      >
        {pages.map((page, index) => (
          <Page key={page.key} page={page} width={width} gutter={gutter} isCurrent={index === current} />
        ))}
      </Animated.ScrollView>
      <View style={[styles.footer, column(gutter)]}>
        <Dots count={pages.length} current={current} offset={offset} width={width} />
        <View style={styles.row}>
          {current > 0 && <IconButton icon={ArrowLeft} label={t("back")} onPress={() => goTo(current - 1)} />}
          {isLast ? (
            <Button {...primary} style={styles.main} />
          ) : (
            <Button label={t("next")} icon={ArrowRight} onPress={() => goTo(current + 1)} style={styles.main} />
          )}
        </View>
        {isLast && secondary && <Button {...secondary} variant="neutral" size="md" />}
      </View>
    </View>
  );
}

/** A button changes `current` at once, while the page that is being left is still `inView`. */
type Place = { current: number; inView: number | null };

function usePages(first: number, within: (page: number) => number) {
  const { width: window } = useWindowDimensions();
  const isReduced = useReducedMotion();
  const scroller = useRef<ScrollView>(null);
  const [width, setWidth] = useState(window);
  const [{ current }, setPlace] = useState<Place>({ current: first, inView: first });
  const [opening] = useState({ x: first * window, y: 0 }); // another value would send the scroller back there
  const [offset] = useState(() => new Animated.Value(opening.x));
  const goTo = (page: number) => {
    const next = within(page);
    setPlace((now) => ({ ...now, current: next }));
    scroller.current?.scrollTo({ x: next * width, animated: !isReduced });
  };
  useHardwareBack(() => {
    if (current > 0) goTo(current - 1);
    return current > 0; // on the first page it closes the presentation
  });
  // At the opening, and when the phone is turned: the same page stays in view.
  const stay = useEffectEvent((to: number) => scroller.current?.scrollTo({ x: current * to, animated: false }));
  useEffect(() => stay(width), [width]);
  const pager = {
    ref: scroller,
    contentOffset: opening,
    onLayout: ({ nativeEvent }: { nativeEvent: { layout: { width: number } } }) => {
      const measured = Math.round(nativeEvent.layout.width);
      if (measured > 0) setWidth(measured);
    },
    onScrollBeginDrag: () => setPlace((now) => ({ ...now, inView: null })), // a finger may stop what a button began
    onScroll: Animated.event<{ contentOffset: { x: number } }>([{ nativeEvent: { contentOffset: { x: offset } } }], {
      useNativeDriver: !isWeb,
      listener: ({ nativeEvent }) => {
        const page = within(Math.floor(nativeEvent.contentOffset.x / width + 0.5));
        setPlace((now) => (now.inView === page ? now : { current: page, inView: page }));
      },
    }),
  };
  return { current, width, offset, pager, goTo };
}

type PageProps = { page: PresentationPage; width: number; gutter: number; isCurrent: boolean };

const Page = memo(function Page({ page, width, gutter, isCurrent }: PageProps) {
  const { height } = useWindowDimensions();
  const isTextFirst = height / useFontScale() < TEXT_FIRST;
  const stage = Math.max(200, Math.min(320, (height - 280) * 0.48));
  const art = (
    <View key="art" aria-hidden style={[styles.stage, !isTextFirst && { minHeight: stage }]}>
      {page.art}
    </View>
  );
  const text = (
    <View key="text" style={styles.texts}>
      <T variant="overline" color={colors.mutedForeground}>
        {page.eyebrow}
      </T>
      <T variant="display" role="heading" maxFontSizeMultiplier={TITLE_FONT_SCALE}>
        {page.title}
      </T>
      <T color={colors.inkSoft}>{page.body}</T>
    </View>
  );
  return (
    <ScrollView
      aria-hidden={!isCurrent} // on a scroller only a browser heeds it
      accessibilityElementsHidden={!isCurrent}
      importantForAccessibility={isCurrent ? "auto" : "no-hide-descendants"}
      showsVerticalScrollIndicator={false}
      bounces={false}
      style={{ width }}
      contentContainerStyle={[styles.page, column(gutter)]}
    >
      {isTextFirst ? [text, page.extra, art] : [art, text, page.extra]}
    </ScrollView>
  );
});

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.background },
  bar: { minHeight: 64, flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  area: { flex: 1 },
  page: { gap: spacing.xl, paddingVertical: spacing.md },
  stage: { justifyContent: "center", alignItems: "center" },
  texts: { gap: spacing.sm },
  footer: { gap: spacing.sm },
  row: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  main: { flex: 1 },
});
