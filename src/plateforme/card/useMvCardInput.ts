import { useState } from "react";
import { carteMvSchema, formaterSaisieCarteMv } from "@/contract/card";

const WHOLE = 12; // letters and digits

type Refusal = { code: string; minutes: number };

/** The card number as it is typed, and what is wrong with it: by our own rule, or by the platform's answer. */
export function useMvCardInput() {
  const [value, setValue] = useState("");
  const [isTouched, setTouched] = useState(false);
  const [refusal, setRefusal] = useState<Refusal | null>(null);
  const { data: number = null } = carteMvSchema.safeParse(value);
  const isJudged = isTouched || value.replaceAll("-", "").length >= WHOLE;
  const problem = isJudged && !number ? (value ? "mv_card_invalid" : "mv_card_required") : null;
  return {
    value,
    valid: number !== null,
    error: refusal?.code ?? problem,
    retryMinutes: refusal?.minutes ?? 0,
    change(typed: string) {
      setValue(formaterSaisieCarteMv(typed));
      setRefusal(null);
    },
    blur: () => setTouched(value !== ""),
    /** The number, or null: the field then says why. */
    submit(): string | null {
      setTouched(true);
      return number;
    },
    setServerError: (code: string | null, minutes = 0) => setRefusal(code ? { code, minutes } : null),
    reset() {
      setValue("");
      setTouched(false);
      setRefusal(null);
    },
  };
}
export type MvCardInput = ReturnType<typeof useMvCardInput>;
