import { PROVISIONING_STEPS, type Space } from "@/contract/spaces";

const UNKNOWN_SHARE = 0.15; // of a step that doesn't say how far it is
const LEAST = 0.04; // a bar that begins

export const stepIndex = (step: string | null): number =>
  Math.max(0, (PROVISIONING_STEPS as readonly string[]).indexOf(step ?? PROVISIONING_STEPS[0]));

/** How much of a space's preparation is done: 0 to 1. */
export function overallProgress({ step, progress }: Pick<Space, "step" | "progress">): number {
  const share = progress ? progress.done / Math.max(1, progress.total) : UNKNOWN_SHARE;
  return Math.min(1, Math.max(LEAST, (stepIndex(step) + share) / PROVISIONING_STEPS.length));
}

const two = (value: number) => String(value).padStart(2, "0");
/** "45 s", "1 min 05 s", "1 h 02 min" */
export function formatElapsed(seconds: number): string {
  const hours = Math.floor(seconds / 3600);
  const minutes = Math.floor((seconds % 3600) / 60);
  if (hours) return `${hours} h ${two(minutes)} min`;
  return minutes ? `${minutes} min ${two(seconds % 60)} s` : `${seconds} s`;
}

export type StepState = "done" | "current" | "failed" | "todo";
export function stepStates(status: Space["status"], step: string | null): StepState[] {
  const current = step ? (PROVISIONING_STEPS as readonly string[]).indexOf(step) : 0;
  return PROVISIONING_STEPS.map((_, index) => {
    if (status === "active" || index < current) return "done";
    if (index !== current) return "todo";
    return status === "failed" ? "failed" : "current";
  });
}
