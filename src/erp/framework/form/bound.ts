import type { z } from "zod";
import { traitsOf } from "@/contract/fields";
import { type TextGroup, useGroupTexts } from "@/erp/framework/texts";
import type { ErrorText, FormFields } from "./useFields";

/** What a form says of its texts and its checks. */
export type FormTexts<Values> = {
  /** A field finds its own: `<name>`, `<name>Hint`, `<name>Placeholder`, `errors.<code>`, `errors.<name>`. */
  texts: TextGroup;
  /** Asked before those texts. "" shows no error. */
  errorText?(path: string, code: string, values: Values): string | undefined;
  /** True while nothing can be sent yet. */
  blocked?(values: Values): boolean;
};

export type FieldRule = ReturnType<typeof traitsOf>;
/** What the bound fields take, in a screen and in a sheet. */
export type Form<Values> = FormFields<Values> & {
  wait(work: Promise<unknown>): void; // sending waits for it: a file being prepared
  words(key: string): string | undefined;
  ruleOf(name: keyof Values): FieldRule | undefined;
};

/** A field's problem in the form's own words: by its code, else by its name. */
export function useFieldErrors<Values>({ texts, errorText }: FormTexts<Values>): ErrorText<Values> {
  const text = useGroupTexts(texts);
  return (path, code, values) =>
    errorText?.(path, code, values) ?? text(`errors.${code}`) ?? text(`errors.${path.split(".")[0]}`);
}

/** The fields of a body's rule, whatever it is wrapped in. */
function shapeOf(schema: z.ZodType): Record<string, z.ZodType> {
  const { shape } = schema as unknown as { shape?: Record<string, z.ZodType> };
  if (shape) return shape;
  const { out, innerType } = schema.def as unknown as { out?: z.ZodType; innerType?: z.ZodType };
  const inner = out ?? innerType;
  return inner ? shapeOf(inner) : {};
}

/** Gives the fields the texts and rules that they look up. */
export function useBound<Values extends object>(
  form: FormFields<Values>,
  { texts, schema }: { texts: TextGroup; schema: z.ZodType },
  wait: Form<Values>["wait"],
): Form<Values> {
  const text = useGroupTexts(texts);
  const shape = shapeOf(schema);
  return {
    ...form,
    wait,
    words: (key) => text(key),
    ruleOf: (name) => {
      const rule = shape[String(name)];
      return rule && traitsOf(rule);
    },
  };
}
