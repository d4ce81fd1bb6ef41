import { useTranslations } from "use-intl";
import { useErrorText } from "@/core/errorText";
import { errorCode } from "@/ui/errorCode";

/** What the space itself says of these refusals goes before our own text. */
export const serverWording = (code: string) => code.startsWith("caisse_");

export const isPriceRefused = (failure: unknown) => errorCode(failure) === "caisse_price_not_allowed";

/** A failure in words. */
export function useCaisseError() {
  const errorText = useErrorText();
  const wayBack = useTranslations("erp.caisse.price")("wayBack");
  return (failure: unknown): string => {
    const text = errorText(failure, { serverWording });
    return isPriceRefused(failure) ? `${text} ${wayBack}` : text;
  };
}
