import { type ReactNode, useEffect, useRef } from "react";
import { AppState, Modal, StyleSheet, View } from "react-native";
import { useAuth } from "@/core/auth";
import { Logo } from "@/ui/Logo";
import { SheetGate } from "@/ui/SheetGate";
import { colors } from "@/ui/theme";
import { LockScreen } from "./LockScreen";
import { forgetLock, loadLock, lockActive, onAppStateChange, unlock, useLock } from "./lock";
import { usePromptTexts } from "./useLock";

/** Around all screens: they stay as they were beneath the lock. */
export function LockGate({ children }: { children: ReactNode }) {
  const { status } = useAuth();
  const state = useLock((lock) => lock);
  const texts = usePromptTexts("prompt");
  const hasAsked = useRef(false);
  const applies = status === "signedIn" || status === "error";
  const isLocked = applies && lockActive(state) && state.locked;
  const isCovered = applies && (!state.ready || (lockActive(state) && state.covered && !isLocked));

  useEffect(() => {
    void loadLock(true);
    const following = AppState.addEventListener("change", onAppStateChange);
    return () => following.remove();
  }, []);

  useEffect(() => {
    if (status === "signedOut" && state.ready && state.enabled) void forgetLock();
  }, [status, state.ready, state.enabled]);

  // The phone asks by itself once for each lock, and only whoever is looking at the app.
  useEffect(() => {
    const isNew = isLocked && !hasAsked.current;
    hasAsked.current = isLocked;
    if (isNew && AppState.currentState === "active") void unlock(texts);
  }, [isLocked, texts]);

  const isHidden = isLocked || isCovered;
  return (
    <View style={styles.fill}>
      <View
        style={styles.fill}
        aria-hidden={isHidden}
        importantForAccessibility={isHidden ? "no-hide-descendants" : "auto"}
      >
        <SheetGate value={!isHidden}>{children}</SheetGate>
      </View>
      {isCovered && (
        <View style={styles.cover}>
          <Logo inverse height={44} />
        </View>
      )}
      {isLocked && (
        <Modal visible animationType="none" statusBarTranslucent navigationBarTranslucent onRequestClose={() => {}}>
          <LockScreen texts={texts} error={state.error} />
        </Modal>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  cover: {
    ...StyleSheet.absoluteFill,
    pointerEvents: "none",
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: colors.primaryDark,
  },
});
