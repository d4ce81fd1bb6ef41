import { DefaultTheme, Stack, ThemeProvider } from "expo-router";
import { hideAsync } from "expo-splash-screen";
import { useEffect, useState } from "react";
import { useAppMode, useAuth } from "@/core/auth";
import { colors } from "@/ui/theme";
import { BootError } from "./BootError";
import { PlainStack } from "./layouts/PlainStack";
import { useLockState } from "./lock/useLock";
import { LinkBridge } from "./navigation/links";
import { useScreenChanges } from "./navigation/useScreenChanges";

/** What shows behind every screen, and between two of them. */
const theme = { ...DefaultTheme, colors: { ...DefaultTheme.colors, background: colors.background } };

/** The outermost stack: which screens exist for whom. Addresses that it doesn't name are open to everybody. */
export function RootNavigator() {
  const { status, principal } = useAuth();
  const mode = useAppMode();
  const lock = useLockState();
  useScreenChanges();
  const isSignedIn = status === "signedIn";
  const isSpaceKnown = status !== "loading" && (!isSignedIn || mode.ready);
  const isWaiting = !isSpaceKnown || (isSignedIn && !lock.ready);
  useEffect(() => {
    if (!isWaiting) void hideAsync().catch(() => undefined);
  }, [isWaiting]);

  // The first screens open once it is known in which space. Those of another one would be read in vain, and then be closed.
  const [isOpen, setOpen] = useState(false);
  const mayOpen = status !== "error" && (isOpen ? status !== "loading" : isSpaceKnown);
  if (mayOpen !== isOpen) setOpen(mayOpen);

  if (status === "error") return <BootError />;
  if (!mayOpen) return null;
  return (
    <ThemeProvider value={theme}>
      <LinkBridge />
      <PlainStack>
        <Stack.Screen name="index" />
        <Stack.Protected guard={!isSignedIn}>
          <Stack.Screen name="(auth)" />
        </Stack.Protected>
        <Stack.Protected guard={isSignedIn}>
          <Stack.Screen name="(app)" />
          <Stack.Screen name="scanner" options={{ presentation: "fullScreenModal", animation: "slide_from_bottom" }} />
        </Stack.Protected>
        <Stack.Protected guard={isSignedIn && principal?.kind === "account" && principal.isTeam}>
          <Stack.Screen name="admin" />
        </Stack.Protected>
        <Stack.Screen name="auth" />
        <Stack.Screen name="raccordement/[suite]" options={{ animation: "none" }} />
      </PlainStack>
    </ThemeProvider>
  );
}
