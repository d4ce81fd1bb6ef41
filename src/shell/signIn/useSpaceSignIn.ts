import { useEffect, useRef, useState } from "react";
import type { TextInput } from "react-native";
import { useTranslations } from "use-intl";
import { mobileLoginSchema } from "@/contract/mobile";
import { effacerMessageConnexion, useAuth } from "@/core/auth";
import { errorText } from "@/core/errorText";

export const SIGN_IN_FIELDS = ["space", "login", "password"] as const;
export type SignInField = (typeof SIGN_IN_FIELDS)[number];
type ByField = Partial<Record<SignInField, string>>;

const FIELD_OF_CODE: Record<string, SignInField> = {
  space_required: "space",
  login_required: "login",
  password_required: "password",
};
/** Where the cursor goes when the server refuses. */
const FIELD_TO_CORRECT: Record<string, SignInField> = { invalid_credentials: "password", space_not_found: "space" };

/** The form of an employee who signs in to one space. */
export function useSpaceSignIn() {
  const t = useTranslations("app.ui.login");
  const tErrors = useTranslations("errors");
  const { signInSpace } = useAuth();
  const inputs = useRef<Partial<Record<SignInField, TextInput | null>>>({});
  const [values, setValues] = useState({ space: "", login: "", password: "" });
  const [errors, setErrors] = useState<ByField>({});
  const [failure, setFailure] = useState<string>();
  const [isSending, setSending] = useState(false);
  const isBusy = useRef(false); // known at once: a second tap may come before the button is drawn as busy
  const toCorrect = useRef<SignInField>(undefined);

  const own = (code: string) => {
    const key = `errors.${code}` as "errors.network";
    return t.has(key) ? t(key) : undefined;
  };
  const textOf = (thrown: unknown) => errorText(tErrors, thrown, { own, fallback: t("generic") });
  const focus = (field?: SignInField) => {
    if (field) inputs.current[field]?.focus();
  };
  // A field that can't be edited takes no cursor: it waits for the answer.
  useEffect(() => {
    if (isSending || !toCorrect.current) return;
    inputs.current[toCorrect.current]?.focus();
    toCorrect.current = undefined;
  }, [isSending]);

  const change = (field: SignInField, text: string) => {
    setValues((former) => ({ ...former, [field]: text }));
    setErrors((former) => ({ ...former, [field]: undefined }));
  };
  const refuse = (codes: string[]) => {
    const found: ByField = {};
    for (const code of codes) {
      const field = FIELD_OF_CODE[code];
      if (field && !found[field]) found[field] = textOf(code);
    }
    const other = codes.find((code) => !FIELD_OF_CODE[code]);
    setErrors(found);
    setFailure(other && textOf(other));
    focus(SIGN_IN_FIELDS.find((field) => found[field]));
  };
  const submit = async () => {
    if (isBusy.current) return;
    setFailure(undefined);
    effacerMessageConnexion();
    const { data, error } = mobileLoginSchema.safeParse(values);
    if (!data) return refuse(error.issues.map(({ message }) => message));
    setErrors({});
    isBusy.current = true;
    setSending(true);
    try {
      await signInSpace(data);
    } catch (thrown) {
      setFailure(textOf(thrown));
      setValues((former) => ({ ...former, password: "" }));
      toCorrect.current = FIELD_TO_CORRECT[(thrown as { code?: string }).code ?? ""];
    }
    isBusy.current = false;
    setSending(false);
  };
  return { values, errors, failure, isSending, inputs, focus, change, submit };
}
