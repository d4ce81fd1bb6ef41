import { minutesAvantReessai } from "@/contract/card";
import { ApiError } from "@/core/apiError";
import { useErrorText } from "@/core/errorText";
import type { Asked } from "@/offline/useAsker";
import { toast } from "@/ui/toast";

type Detail = { message?: string; path?: string };
const firstDetail = ({ details }: ApiError): Detail => (Array.isArray(details) ? ((details[0] as Detail) ?? {}) : {});

/** The code that says most: "offline", "network" when no answer came, that of the field refused, or the failure's own. */
export function errorCodeOf(failure: unknown): string {
  if (!(failure instanceof ApiError)) return "generic";
  if (failure.status === 0) return failure.code === "offline" ? "offline" : "network";
  return firstDetail(failure).message || failure.code;
}

/** The field that was refused: "name" for "company.name". */
export const errorFieldOf = (failure: unknown): string | undefined =>
  (failure instanceof ApiError && firstDetail(failure).path?.split(".").at(-1)) || undefined;

export const retryMinutesOf = (failure: unknown): number =>
  failure instanceof ApiError ? minutesAvantReessai(failure.details) : 0;

/** The text for a failed request of the platform, or for a bare code. */
export function useErrorMessage(): (failure: unknown) => string {
  const errorText = useErrorText();
  return (failure) => {
    const code = typeof failure === "string" ? failure : errorCodeOf(failure);
    return errorText({ code, details: failure instanceof ApiError ? failure.details : undefined });
  };
}

/** A form tells of its failure itself; whoever has left it would never learn that nothing was sent. */
export function tellIfAway({ isOver, isInFront }: Asked, message: string): void {
  if (!isOver() && !isInFront()) toast.show({ message, tone: "danger" });
}
