import Clock from "lucide-react-native/icons/clock";
import { Children, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { ChatterPage } from "@/contract/chatter";
import type { Phase } from "@/erp/framework/writes/useWaiting";
import { Button, type ButtonProps } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import type { ChatterPlace, Pending } from "./data";

/** What every section of the chatter is given. */
export type SectionProps = { place: ChatterPlace; page: ChatterPage; pending: Pending; done: Set<number> };

type ChatterSectionProps = {
  title: string;
  action?: Pick<ButtonProps, "label" | "icon" | "loading" | "onPress"> | false;
  children: ReactNode;
};

export function ChatterSection({ title, action, children }: ChatterSectionProps) {
  return (
    <View style={styles.section}>
      <View style={styles.heading}>
        <T variant="smallStrong" color={colors.mutedForeground} role="heading" aria-level={2} style={styles.title}>
          {title}
        </T>
        {action && <Button {...action} variant="ghost" size="md" style={styles.action} />}
      </View>
      {children}
    </View>
  );
}

/** Rows in a card, or the line that says there are none. */
export function ChatterRows({ none, inset, children }: { none: string; inset?: number; children: ReactNode }) {
  if (Children.toArray(children).length) return <ListGroup inset={inset}>{children}</ListGroup>;
  return (
    <T variant="small" color={colors.mutedForeground} style={styles.none}>
      {none}
    </T>
  );
}

/** On what this phone has still to send, or has just sent. */
export function WaitingNote({ phase }: { phase: Phase }) {
  const t = useTranslations("app.form.unread");
  return (
    <View style={styles.waiting}>
      <Clock size={iconSize.sm - 2} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
      <T variant="caption" color={colors.mutedForeground}>
        {t(phase)}
      </T>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  heading: { minHeight: 24, flexDirection: "row", flexWrap: "wrap", alignItems: "center", paddingLeft: spacing.xs },
  title: { flexGrow: 1 },
  action: { paddingHorizontal: spacing.md, marginVertical: -spacing.xs },
  none: { paddingHorizontal: spacing.xs },
  waiting: { flexDirection: "row", alignItems: "center", gap: spacing.xs },
});
