import "@/core/locale/intl";
import { focusManager, QueryClientProvider } from "@tanstack/react-query";
import { preventAutoHideAsync } from "expo-splash-screen";
import { useEffect } from "react";
import { AppState, StatusBar, StyleSheet, View } from "react-native";
import { AuthProvider, CurrentSpaceProvider, completeBrowserSession, useAuthStart } from "@/core/auth";
import { LocaleProvider } from "@/core/locale/LocaleProvider";
import "@/erp/framework/lookups/useLookupRecent"; // forgets at a sign-out what it keeps, in a run without any form too
import { OfflineProvider } from "@/offline/OfflineProvider";
import { queryClient } from "@/offline/queryClient";
import { useLater } from "@/ui/Later";
import { loadFonts } from "@/ui/loadFonts";
import { touchNotes } from "@/ui/secondTap";
import { LockGate } from "./lock/LockGate";
import { PushProvider } from "./push/PushProvider";
import "./push/registration"; // tells the platform of a sign-out, in a run that began without a network too
import { RootNavigator } from "./RootNavigator";
import { SessionEndSheet } from "./SessionEndSheet";

completeBrowserSession();
void preventAutoHideAsync().catch(() => undefined);
focusManager.setFocused(AppState.currentState === "active");
AppState.addEventListener("change", (state) => focusManager.setFocused(state === "active"));

/** The router has put the phone's safe area around it. */
export function RootLayout() {
  useAuthStart(queryClient);
  return (
    <QueryClientProvider client={queryClient}>
      <LocaleProvider>
        <AuthProvider>
          <CurrentSpaceProvider>
            <OfflineProvider>
              <LockGate>
                <StatusBar barStyle="dark-content" />
                <PushProvider>
                  <View style={styles.screens} {...touchNotes}>
                    <RootNavigator />
                  </View>
                </PushProvider>
              </LockGate>
              <AfterFirstFrame />
            </OfflineProvider>
          </CurrentSpaceProvider>
        </AuthProvider>
      </LocaleProvider>
    </QueryClientProvider>
  );
}

/** What the first screen doesn't wait for. */
function AfterFirstFrame() {
  const isDue = useLater();
  useEffect(() => {
    if (isDue) loadFonts();
  }, [isDue]);
  return (
    isDue && (
      <View {...touchNotes}>
        <SessionEndSheet />
      </View>
    )
  );
}

const styles = StyleSheet.create({ screens: { flex: 1 } });
