import { useTranslations } from "use-intl";
import { useNow } from "@/ui/useNow";

const EVERY = 5000; // milliseconds

export type Duration = { unit: "seconds" | "minutes" | "hours" | "days"; values: Record<string, string> };

export function durationOf(milliseconds: number): Duration {
  const s = Math.max(0, Math.round(milliseconds / 1000));
  const m = Math.floor(s / 60);
  const h = Math.floor(m / 60);
  if (s < 60) return { unit: "seconds", values: { s: String(s) } };
  if (m < 60) return { unit: "minutes", values: { m: String(m) } };
  if (h < 48) return { unit: "hours", values: { h: String(h), m: String(m % 60).padStart(2, "0") } };
  return { unit: "days", values: { d: String(Math.floor(h / 24)) } };
}

/** How long something has lasted since an instant: "12 min". */
export function useDurationSince(): (since: string) => string {
  const t = useTranslations("erp.admin.duration");
  const now = useNow(EVERY);
  return (since) => {
    const { unit, values } = durationOf(now - Date.parse(since));
    return t(unit, values as never);
  };
}
