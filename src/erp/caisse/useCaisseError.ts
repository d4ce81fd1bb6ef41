import { useErrorText } from "@/core/errorText";

const serverWording = (code: string) => code.startsWith("caisse_");

/** A failure in words. What the space itself says of a refusal goes before our own text. */
export function useCaisseError() {
  const errorText = useErrorText();
  return (failure: unknown): string => errorText(failure, { serverWording });
}
