import CloudOff from "lucide-react-native/icons/cloud-off";
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { useTranslations } from "use-intl";
import { Button } from "./Button";
import type { Icon } from "./icon";
import { StateBox } from "./StateBox";

export type EmptyStateProps = {
  icon?: Icon;
  title: string;
  body?: string;
  action?: { label: string; icon?: Icon; onPress: () => void };
  secondary?: { label: string; onPress: () => void };
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** Nothing here, and what to do about it. */
export function EmptyState({ action, secondary, children, ...box }: EmptyStateProps) {
  return (
    <StateBox {...box}>
      {children}
      {(action || secondary) && (
        <View style={styles.buttons}>
          {action && <Button {...action} />}
          {secondary && <Button {...secondary} variant="ghost" size="md" />}
        </View>
      )}
    </StateBox>
  );
}

/** This phone never read it, and can't now. */
export function NotYetSeenState({ style, children }: { style?: StyleProp<ViewStyle>; children?: ReactNode }) {
  const t = useTranslations("app.ui.offline");
  return (
    <StateBox icon={CloudOff} title={t("notYetSeenTitle")} body={t("notYetSeenBody")} style={style}>
      {children}
    </StateBox>
  );
}

const styles = StyleSheet.create({ buttons: { alignSelf: "stretch", gap: 8 } });
