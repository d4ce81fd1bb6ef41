import type { ReactNode } from "react";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useAuth } from "@/core/auth";
import type { AppMode } from "@/core/currentSpace";
import { SpaceSwitcherSheet } from "@/shell/spaces/SpaceSwitcherSheet";
import { spacing } from "@/ui/theme";
import { LanguageSheet } from "./LanguageSheet";
import { PreferencesSection } from "./PreferencesSection";
import { ProfileCard } from "./ProfileCard";
import { SessionSection } from "./SessionSection";
import { CurrentSpaceSection, WorkspaceSection } from "./SpaceSections";

type OpenSheet = "space" | "language" | null;

/** The body of an Account tab; `children` are that tab's own sections. */
export function AccountSettings({ mode, children }: { mode: AppMode; children?: ReactNode }) {
  const { principal } = useAuth();
  const [sheet, setSheet] = useState<OpenSheet>(null);
  const close = () => setSheet(null);
  if (!principal) return null;
  return (
    <View style={styles.sections}>
      <ProfileCard principal={principal} />
      {mode === "space" && <CurrentSpaceSection onSwitch={() => setSheet("space")} />}
      {children}
      <WorkspaceSection mode={mode} />
      <PreferencesSection hasPush={mode === "space"} onLanguage={() => setSheet("language")} />
      <SessionSection />
      <SpaceSwitcherSheet visible={sheet === "space"} onClose={close} />
      <LanguageSheet visible={sheet === "language"} onClose={close} />
    </View>
  );
}

const styles = StyleSheet.create({ sections: { gap: spacing.xl } });
