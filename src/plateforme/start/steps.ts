import type { StartDraft } from "@/contract/draft";
import type { Spot } from "@/ui/useReveal";
import type { StepErrors } from "./form";

/** What every step of the form is given. */
export type StepProps = {
  draft: StartDraft;
  set: <Name extends keyof StartDraft>(name: Name, value: StartDraft[Name]) => void;
  errors: StepErrors;
  spot: Spot;
};
