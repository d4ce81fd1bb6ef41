import { useState } from "react";
import { Keyboard } from "react-native";
import type { z } from "zod";
import { ApiError, isUnanswered } from "@/core/apiError";
import { useErrorText } from "@/core/errorText";
import { newId } from "@/offline/connectivity";
import { type Form, type FormTexts, useBound, useFieldErrors } from "./bound";
import { checkBody, groupIssues, refusedFields } from "./issues";
import { useFields } from "./useFields";
import { useWork } from "./useWork";

export type SendOptions<Values, Body> = FormTexts<Values> & {
  schema: z.ZodType<Body>;
  initial(): Values;
  body?(values: Values): object; // the values themselves
  send(body: Body, opening: string): Promise<unknown>; // what it throws shows as form.error; opening: a UUID, new for each opening of the form
};

/** Fields and checks alone: no record, leave guard, toast or way out. `onSent` gets what `send` gave, unless that is false or nothing. */
export function useForm<Values extends object, Body>(
  options: SendOptions<Values, Body>,
  onSent?: (answer: unknown) => void,
): Form<Values> & { error?: string; unanswered: boolean } {
  const { schema, initial, send } = options;
  const errorText = useErrorText();
  const [opening] = useState(newId);
  const [error, setError] = useState<string>();
  const [isUnsure, setUnsure] = useState(false); // the last try may have been applied
  const checked = (values: Values) => checkBody(schema, options.body?.(values) ?? values);
  const check = (values: Values) => {
    const result = checked(values);
    return "issues" in result ? result.issues : [];
  };
  const { fields, store, textOf } = useFields(initial(), check, useFieldErrors(options));

  async function submit(): Promise<void> {
    const { values, submitting, isSaved } = store.get();
    if (submitting || isSaved || options.blocked?.(values)) return;
    Keyboard.dismiss(); // a field that has lost the focus shows what it stands for: that is what leaves
    setError(undefined);
    setUnsure(false);
    const result = checked(values);
    if ("issues" in result) {
      store.set({ attempted: true });
      const { fields: own, loose } = groupIssues(result.issues, Object.keys(values));
      if (!Object.keys(own).length && loose[0]) setError(textOf(loose[0]));
      return;
    }
    store.set({ submitting: true });
    const answer = await send(result.body, opening).catch((failure) => refuse(failure, values));
    const isSent = answer !== undefined && answer !== false;
    store.set({ submitting: false, isSaved: isSent, ...(isSent && { baseline: values }) });
    if (isSent) onSent?.(answer);
  }

  function refuse(failure: unknown, values: Values): void {
    setUnsure(isUnanswered(failure));
    const isInvalid = failure instanceof ApiError && failure.code === "validation_failed";
    const refused = isInvalid ? refusedFields(failure.details) : [];
    const { fields: own } = groupIssues(refused, Object.keys(values));
    if (Object.keys(own).length)
      store.set({ server: Object.fromEntries(Object.entries(own).map(([name, issue]) => [name, textOf(issue)])) });
    else setError(errorText(failure));
  }
  const work = useWork();
  const submitting = fields.submitting || work.isWaiting;
  const bound = useBound({ ...fields, submitting, submit: () => work.first(submit) }, options, work.wait);
  return { ...bound, error, unanswered: isUnsure };
}
