/*
 * Shows a loading text while the stored writes are being read, and after two seconds an empty
 * state with a retry button. A retry starts another reload and replaces the inner component, so
 * the loading text returns.
 */
import RotateCw from "lucide-react-native/icons/rotate-cw";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { reloadOutbox } from "@/offline/outbox/phoneOutbox";
import { EmptyState } from "@/ui/EmptyState";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { useHasPassed } from "@/ui/useHasPassed";

const USUAL_READ = 2000; // milliseconds, on a slow phone

type UnreadOutboxProps = { title: string; body: string };

/** In the place of what depends on the waiting writes, until the phone has read them. */
export function UnreadOutbox(texts: UnreadOutboxProps) {
  const [reads, setReads] = useState(0);
  const retry = () => {
    reloadOutbox();
    setReads(reads + 1);
  };
  // A changed key, say 0 to 1, makes React drop the old Reading with its state; without it, a
  // retry would leave the stuck message standing.
  return <Reading key={reads} {...texts} onRetry={retry} />;
}

function Reading({ onRetry, ...texts }: UnreadOutboxProps & { onRetry(): void }) {
  const t = useTranslations("app.ui.common");
  const isStuck = useHasPassed(USUAL_READ);
  if (!isStuck) return <T color={colors.mutedForeground}>{t("loading")}</T>;
  const action = { label: t("retry"), icon: RotateCw, onPress: onRetry };
  return <EmptyState icon={TriangleAlert} {...texts} action={action} />;
}
