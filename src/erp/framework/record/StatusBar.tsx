import Check from "lucide-react-native/icons/check";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { useEffect, useRef } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useGutter } from "@/ui/Screen";
import { StatusPill } from "@/ui/StatusPill";
import { onFirstTap } from "@/ui/secondTap";
import { T } from "@/ui/T";
import { colors, HIT, ICON_STROKE, radius } from "@/ui/theme";
import { useReducedMotion } from "@/ui/useReducedMotion";

type Step = { key: string; label: string };
type StatusBarProps = {
  steps: Step[];
  current: string;
  off?: Step | false; // the record left the road: cancelled, refused
  onSelect?(key: string): void; // absent: display only
  disabled?: boolean;
};

const LEAD = 24; // points of the former step that stay in view

/** Where a record stands on its way, and on some screens the way to move it. */
export function StatusBar({ steps, current, off, onSelect, disabled }: StatusBarProps) {
  const t = useTranslations("app.form.status");
  const gutter = useGutter();
  const isReduced = useReducedMotion();
  const strip = useRef<ScrollView>(null);
  const positions = useRef(new Map<string, number>());
  const scrollTo = (key: string, animated: boolean) => {
    const x = positions.current.get(key);
    if (x !== undefined) strip.current?.scrollTo({ x: Math.max(0, x - LEAD), animated });
  };
  useEffect(() => {
    const x = positions.current.get(current);
    if (x !== undefined) strip.current?.scrollTo({ x: Math.max(0, x - LEAD), animated: !isReduced });
  }, [current, isReduced]);
  if (off) return <StatusPill label={off.label} />;
  if (!steps.length) return null;

  const index = steps.findIndex(({ key }) => key === current);
  const said = (at: number) => t("step", { index: at + 1, count: steps.length, label: steps[at]!.label });
  const whole = index < 0 ? steps.map(({ label }) => label).join(", ") : said(index);
  return (
    <ScrollView
      ref={strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={{ marginHorizontal: -gutter, flexGrow: 0 }}
      contentContainerStyle={[styles.strip, { paddingHorizontal: gutter }, disabled && styles.off]}
      accessible={!onSelect}
      accessibilityLabel={onSelect ? undefined : whole} // a phone's scroll view doesn't know aria-label
    >
      {steps.map(({ key, label }, at) => {
        const isCurrent = at === index;
        const content = (
          <>
            {at < index && <Check size={14} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />}
            <T
              variant={isCurrent ? "smallStrong" : "small"}
              color={isCurrent ? colors.secondaryForeground : at < index ? colors.inkSoft : colors.mutedForeground}
              numberOfLines={1}
            >
              {label}
            </T>
          </>
        );
        const look = [styles.step, isCurrent && styles.current];
        return (
          <View
            key={key}
            style={styles.place}
            onLayout={({ nativeEvent }) => {
              positions.current.set(key, nativeEvent.layout.x);
              if (isCurrent) scrollTo(key, false);
            }}
          >
            {at > 0 && <ChevronRight size={14} strokeWidth={ICON_STROKE} color={colors.slateLight} aria-hidden />}
            {onSelect ? (
              <Pressable
                role="button"
                aria-label={said(at)}
                aria-selected={isCurrent}
                aria-disabled={!!disabled}
                disabled={disabled}
                onPress={onFirstTap(() => onSelect(key))}
                style={[look, styles.pressable]}
              >
                {content}
              </Pressable>
            ) : (
              <View style={look}>{content}</View>
            )}
          </View>
        );
      })}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  strip: { minHeight: 40, alignItems: "center", gap: 4 },
  off: { opacity: 0.5 },
  place: { flexDirection: "row", alignItems: "center", gap: 4 },
  step: {
    minHeight: 32,
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
  },
  current: { backgroundColor: colors.secondary },
  pressable: { minHeight: HIT },
});
