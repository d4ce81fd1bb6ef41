import { CameraView, useCameraPermissions } from "expo-camera";
import { NotificationFeedbackType, notificationAsync } from "expo-haptics";
import { useLocalSearchParams } from "expo-router";
import Flashlight from "lucide-react-native/icons/flashlight";
import FlashlightOff from "lucide-react-native/icons/flashlight-off";
import Keyboard from "lucide-react-native/icons/keyboard";
import { useEffect, useState } from "react";
import { AccessibilityInfo, AppState, Platform, StatusBar, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useTranslations } from "use-intl";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { T } from "@/ui/T";
import { colors, GUTTER, radius, spacing } from "@/ui/theme";
import { ManualEntry } from "./ManualEntry";
import { PermissionView } from "./PermissionView";
import { ScannerBar, VEIL } from "./ScannerBar";
import { SCAN_FORMATS, scanRequest } from "./useScanner";
import { useScanResult } from "./useScanResult";
import { Viewfinder } from "./Viewfinder";

/** Where a browser can't tell codes itself, the camera module would fetch a reader from a public server. */
const CAN_READ = Platform.OS !== "web" || "BarcodeDetector" in globalThis;

/** Reads one code for the screen that asked for it. */
export function ScannerScreen() {
  const { request } = useLocalSearchParams<{ request?: string }>();
  return <Scanner key={request} request={request} />;
}

function Scanner({ request }: { request?: string }) {
  const t = useTranslations("app.socle.scanner");
  const { bottom } = useSafeAreaInsets();
  const [options] = useState(() => scanRequest(request));
  const [permission, askPermission] = useScannerPermission();
  const [isManual, setManual] = useState(false);
  const [hasFailed, setFailed] = useState(!CAN_READ);
  const [isLit, setLit] = useState(false);
  const [result, finish] = useScanResult(request);
  const title = options.title ?? t("title");
  const allowsManual = options.manual !== false;

  const read = (data: string, format: string) => {
    const code = data.trim();
    if (!code || !finish({ code, format })) return;
    void notificationAsync(NotificationFeedbackType.Success).catch(() => undefined); // some phones can't
    AccessibilityInfo.announceForAccessibility(t("read", { code }));
  };
  if (isManual)
    return (
      <ManualEntry
        title={title}
        onSubmit={(code) => finish({ code, format: "manual" })}
        onCamera={() => setManual(false)}
      />
    );
  const hasPicture = permission?.granted && !hasFailed;
  const manual = allowsManual && (
    <Button label={t("manual")} icon={Keyboard} variant="onDark" size="md" onPress={() => setManual(true)} />
  );
  return (
    <View style={styles.screen}>
      <StatusBar barStyle="light-content" />
      {hasPicture && (
        <View style={StyleSheet.absoluteFill} aria-hidden>
          <CameraView
            style={StyleSheet.absoluteFill}
            facing="back"
            enableTorch={isLit}
            barcodeScannerSettings={{ barcodeTypes: [...(options.formats ?? SCAN_FORMATS)] }}
            onBarcodeScanned={result ? undefined : ({ data, type }) => read(data, type)}
            onMountError={() => setFailed(true)}
          />
        </View>
      )}
      <ScannerBar title={title} onDark>
        {hasPicture && (
          <IconButton
            icon={isLit ? FlashlightOff : Flashlight}
            label={t(isLit ? "torchOff" : "torchOn")}
            variant="onDark"
            selected={isLit}
            onPress={() => setLit(!isLit)}
          />
        )}
      </ScannerBar>
      {hasPicture ? (
        <>
          <View style={styles.middle}>
            <Viewfinder success={!!result} />
            <View style={styles.bubble}>
              <T
                variant={result ? "mono" : "small"}
                color={colors.primaryForeground}
                numberOfLines={2}
                style={styles.hint}
              >
                {result?.code ?? options.hint ?? t("hint")}
              </T>
            </View>
          </View>
          {manual && <View style={[styles.foot, { paddingBottom: bottom + spacing.lg }]}>{manual}</View>}
        </>
      ) : (
        <PermissionView permission={permission} hasFailed={hasFailed} onAsk={askPermission}>
          {manual}
        </PermissionView>
      )}
    </View>
  );
}

/** Read again when the app comes back to the front: the phone's settings may have changed it. */
function useScannerPermission() {
  const [permission, ask, readAgain] = useCameraPermissions();
  useEffect(() => {
    const listening = AppState.addEventListener("change", (state) => {
      if (state === "active") void readAgain();
    });
    return () => listening.remove();
  }, [readAgain]);
  return [permission, ask] as const;
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.foreground },
  middle: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: spacing.xl,
    paddingHorizontal: GUTTER,
    pointerEvents: "none",
  },
  foot: { paddingTop: spacing.md, paddingHorizontal: GUTTER, backgroundColor: VEIL },
  bubble: {
    maxWidth: 360,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
    borderRadius: radius.pill,
    backgroundColor: VEIL,
  },
  hint: { textAlign: "center" },
});
