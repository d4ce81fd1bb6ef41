import Boxes from "lucide-react-native/icons/boxes";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Clock from "lucide-react-native/icons/clock";
import Fingerprint from "lucide-react-native/icons/fingerprint-pattern";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import Lock from "lucide-react-native/icons/lock";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import ScanBarcode from "lucide-react-native/icons/scan-barcode";
import { StyleSheet, View } from "react-native";
import Svg, { Line, Path, Rect } from "react-native-svg";
import { useTranslations } from "use-intl";
import type { SpaceSummary } from "@/contract/mobile";
import { useErpContext } from "@/erp/framework/space";
import { type AppEntry, appEntries } from "@/shell/domains/registry";
import { useLabel } from "@/shell/domains/useLabel";
import { SpaceAddress } from "@/shell/spaces/SpaceAddress";
import { Avatar } from "@/ui/Avatar";
import { Skeleton } from "@/ui/Skeleton";
import { StatusPill } from "@/ui/StatusPill";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { WaitingBanner } from "./entrepreneur";
import { ArtRow, IconTile, Panel } from "./pieces";
import { useArtWidth } from "./useArtWidth";

export function EmployeeSpaceArt({ name, space }: { name: string; space: SpaceSummary }) {
  const t = useTranslations("app.onboarding.employee.space");
  const { companyName, subdomain } = space;
  return (
    <Panel ruled>
      <View style={styles.row}>
        <Avatar name={companyName} size={52} square />
        <View style={styles.texts}>
          <T variant="heading" numberOfLines={2}>
            {companyName}
          </T>
          <SpaceAddress subdomain={subdomain} />
        </View>
      </View>
      <View style={styles.row}>
        <Avatar name={name} />
        <T variant="smallStrong" numberOfLines={2} style={styles.texts}>
          {name}
        </T>
        <StatusPill label={t("role")} tone="info" size="sm" dot={false} style={styles.middle} />
      </View>
    </Panel>
  );
}

const SHOWN = 6;
const THREE_ABREAST = 300; // points of width

/** What the employee's rights open. */
export function EmployeeAppsArt({ subdomain }: { subdomain: string }) {
  const t = useTranslations("app.onboarding.employee.apps");
  const { data, isPending } = useErpContext(subdomain);
  const cell = { width: useArtWidth() < THREE_ABREAST ? "48%" : "31.5%" } as const;
  const entries = data ? appEntries(data) : [];
  const hidden = entries.length > SHOWN ? entries.length - SHOWN + 1 : 0;
  if (isPending) {
    return (
      <View style={styles.grid}>
        {Array.from({ length: SHOWN }, (_, index) => (
          <Skeleton key={String(index)} height={88} radius={radius.xl} style={[styles.cell, cell]} />
        ))}
      </View>
    );
  }
  if (!entries.length) {
    return (
      <Panel centred>
        <IconTile icon={LayoutGrid} tone="muted" size={56} />
        <T variant="small" color={colors.inkSoft} style={styles.centred}>
          {t("unavailable")}
        </T>
      </Panel>
    );
  }
  return (
    <View style={styles.grid}>
      {entries.slice(0, hidden ? SHOWN - 1 : SHOWN).map((entry) => (
        <View key={entry.key} style={[styles.cell, styles.app, cell]}>
          <AppCell entry={entry} />
        </View>
      ))}
      {hidden > 0 && (
        <View style={[styles.cell, styles.app, cell]}>
          <View style={styles.count}>
            <T variant="mono" color={colors.primary}>
              {t("more", { count: String(hidden) })}
            </T>
          </View>
          <T variant="captionStrong" color={colors.inkSoft}>
            {t("moreLabel")}
          </T>
        </View>
      )}
    </View>
  );
}

function AppCell({ entry: { icon, labelKey } }: { entry: AppEntry }) {
  const label = useLabel();
  return (
    <>
      <IconTile icon={icon} />
      <T variant="captionStrong" numberOfLines={2} style={styles.centred}>
        {label(labelKey)}
      </T>
    </>
  );
}

/** What was done without a network, on its way. */
export function QueueArt() {
  const t = useTranslations("app.onboarding.employee.offline");
  return (
    <View style={styles.pair}>
      <WaitingBanner />
      <Panel ruled>
        <ArtRow icon={ReceiptText} title={t("expense")} pill={t("waiting")} />
        <ArtRow icon={Boxes} title={t("count")} pill={t("waiting")} />
        <ArtRow icon={Clock} tone="success" title={t("timesheet")} pill={t("sent")} pillTone="success" />
      </Panel>
    </View>
  );
}

const BARS = [3, 1, 2, 1, 1, 3, 1, 2, 2, 1, 1, 1, 3, 2, 1, 2, 1, 3, 1, 1, 2, 1, 2, 3, 1, 1, 2, 1, 3, 1];
const UNIT = 2; // points
const BARCODE = BARS.map((width, index) => ({
  x: 44 + BARS.slice(0, index).reduce((sum, one) => sum + one + 1, 0) * UNIT,
  width: width * UNIT,
}));
const CORNERS = [
  "M12 34 V18 A6 6 0 0 1 18 12 H34",
  "M214 12 H230 A6 6 0 0 1 236 18 V34",
  "M236 122 V138 A6 6 0 0 1 230 144 H214",
  "M34 144 H18 A6 6 0 0 1 12 138 V122",
].join(" ");

export function ScanArt() {
  return (
    <Panel centred>
      <Svg width={248} height={156}>
        <Path d={CORNERS} stroke={colors.primary} strokeWidth={3.5} strokeLinecap="round" fill="none" />
        {BARCODE.map(({ x, width }) => (
          <Rect key={x} x={x} y={44} width={width} height={68} fill={colors.foreground} />
        ))}
        <Line x1={28} y1={78} x2={220} y2={78} stroke={colors.crimson} strokeWidth={2} strokeLinecap="round" />
      </Svg>
      <View style={styles.row}>
        <ScanBarcode size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.mutedForeground} />
        <T variant="monoSmall" color={colors.mutedForeground}>
          EAN-13 · Code 128 · QR
        </T>
      </View>
    </Panel>
  );
}

export const LockArt = ({ enabled, label }: { enabled: boolean; label: string }) => (
  <Panel centred>
    <View style={styles.disc}>
      <Fingerprint size={52} strokeWidth={1.75} color={colors.primary} />
    </View>
    <StatusPill
      label={label}
      tone={enabled ? "success" : "neutral"}
      icon={enabled ? CircleCheck : Lock}
      style={styles.middle}
    />
  </Panel>
);

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  middle: { alignSelf: "center" },
  pair: { width: "100%", gap: spacing.md },
  centred: { textAlign: "center" },
  grid: { width: "100%", flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  cell: { flexGrow: 1 },
  app: { ...surface, minHeight: 104, alignItems: "center", justifyContent: "center", gap: 8, padding: spacing.md },
  count: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 12,
    backgroundColor: colors.tile,
  },
  disc: {
    width: 112,
    height: 112,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 56,
    backgroundColor: colors.tile,
  },
});
