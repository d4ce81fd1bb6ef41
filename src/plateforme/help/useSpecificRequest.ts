import { useState } from "react";
import { useTranslations } from "use-intl";
import { type RequestTopic, type SpecificRequest, specificRequestSchema } from "@/contract/requests";
import { useAuth, useCurrentSpace } from "@/core/auth";
import { decidedWrite } from "@/erp/framework/writes/decidedWrite";
import { useAsker } from "@/offline/useAsker";
import { errorCodeOf, errorFieldOf, tellIfAway, useErrorMessage } from "@/plateforme/errors";
import { useDeciding } from "@/ui/deciding";

type Values = Omit<SpecificRequest, "topic"> & { topic?: RequestTopic };
export type SentRequest = { reference: string; topic: RequestTopic; activity: string };

const REQUESTS = { key: ["requests"], refresh: [] }; // no screen shows them

/** What is typed, checked and sent, once. */
export function useSpecificRequest(reveal: (fields: string[]) => void) {
  const done = useTranslations("errors")("idempotency_write_done");
  const errorMessage = useErrorMessage();
  const { principal } = useAuth();
  const { space } = useCurrentSpace();
  const blank = (): Values => ({
    activity: "",
    message: "",
    name: principal?.name ?? "",
    company: space?.companyName ?? "",
    city: "",
    email: principal?.kind === "account" ? principal.email : "",
    phone: "",
  });
  const [values, setValues] = useState(blank);
  const [errors, setErrors] = useState<Record<string, string>>({});
  const [message, setMessage] = useState<string>();
  const [isSending, setSending] = useState(false);
  const [sent, setSent] = useState<SentRequest>();
  const asker = useAsker();
  useDeciding(!sent);

  const set = <Name extends keyof Values>(name: Name, value: Values[Name]) => {
    setValues((now) => ({ ...now, [name]: value }));
    setErrors((now) => ({ ...now, [name]: "" }));
  };
  const refuse = (failure: unknown) => {
    const field = errorFieldOf(failure);
    if (!field || !(field in values || field === "topic")) return setMessage(errorMessage(failure));
    setErrors({ [field]: errorCodeOf(failure) });
    reveal([field]);
  };
  const send = async () => {
    setMessage(undefined);
    const { data: body, error } = specificRequestSchema.safeParse(values);
    if (error) {
      // The first problem of a field is the one to tell.
      const codes = error.issues.map(({ path, message: code }) => [String(path[0]), code]).reverse();
      setErrors(Object.fromEntries(codes));
      return reveal(codes.map(([field]) => field!));
    }
    setErrors({});
    setSending(true);
    const asked = asker();
    await decidedWrite(REQUESTS, { method: "POST", path: "/requests", body }, { makes: true }).then(
      (result) => {
        if (result.status === "sent") setSent({ ...body, ...(result.data as { reference: string }) });
        else setMessage(done);
      },
      (failure) => {
        refuse(failure);
        tellIfAway(asked, errorMessage(failure));
      },
    );
    setSending(false);
  };
  const again = () => {
    setSent(undefined);
    setErrors({});
    setValues(blank());
  };
  return { values, set, errors, message, isSending, sent, send, again };
}
