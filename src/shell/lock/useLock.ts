/*
 * Connects components to the lock's store: they render again when the values picked here change,
 * and changes go back through setLockEnabled with translated texts for the phone's prompt.
 */
import { useTranslations } from "use-intl";
import type { PromptTexts } from "@/core/device/phoneLock";
import { lockActive, setLockEnabled, useLock } from "./lock";

export function usePromptTexts(message: "prompt" | "enablePrompt" | "disablePrompt"): PromptTexts {
  const t = useTranslations("app.socle.lock");
  return { message: t(message), cancel: t("cancel"), fallback: t("fallback") };
}

export function useLockState(): { ready: boolean; locked: boolean } {
  // A locked flag counts only while the lock is both enabled and available.
  return { ready: useLock(({ ready }) => ready), locked: useLock((state) => state.locked && lockActive(state)) };
}

/** For a switch: `setEnabled` asks the phone first, and says whether the lock is as wished. */
export function useLockSettings() {
  const enabled = useLock((state) => state.enabled);
  const available = useLock((state) => state.available);
  // Both texts are read on each render, because hooks can't be called inside setEnabled.
  const toEnable = usePromptTexts("enablePrompt");
  const toDisable = usePromptTexts("disablePrompt");
  return { enabled, available, setEnabled: (on: boolean) => setLockEnabled(on, on ? toEnable : toDisable) };
}
export const useLockSetting = useLockSettings;
