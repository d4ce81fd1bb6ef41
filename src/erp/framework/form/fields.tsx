import type { ReactNode } from "react";
import { View } from "react-native";
import type { LookupOption } from "@/contract/fields";
import { Many2oneField, type Relation } from "@/erp/framework/lookups/Many2oneField";
import { useSpace } from "@/erp/framework/record/records";
import { Chip } from "@/ui/Chip";
import { DateField } from "@/ui/DateField";
import { Field, type FieldProps } from "@/ui/Field";
import { FieldFrame } from "@/ui/FieldFrame";
import { MoneyField } from "@/ui/MoneyField";
import { NumberField } from "@/ui/NumberField";
import { Section } from "@/ui/Section";
import { SelectField } from "@/ui/SelectField";
import { spacing } from "@/ui/theme";
import { useToday } from "@/ui/useToday";
import type { FieldRule, Form } from "./bound";

/** What every bound field takes. Its texts are those of its name in the form's group. */
export type Bound<Values, Name extends keyof Values> = {
  form: Form<Values>;
  name: Name;
  onChange?(value: Values[Name]): void; // to move other fields
  text?: string; // in place of the name, in the group
  label?: string;
  hint?: string; // "": none
  placeholder?: string;
  required?: boolean;
  disabled?: boolean;
};

export type Choice<Value> = { value: Value; label: string; description?: string };

/** Label, hint, placeholder and error of a field, and its change handler. */
export function useField<Values, Name extends keyof Values>(props: Bound<Values, Name>) {
  "use memo"; // the compiler leaves out what calls no hook, and all fields would be drawn again at each key
  const { form, name, text = String(name), label, hint, placeholder, required, onChange } = props;
  const { field, anchor, ruleOf, words } = form;
  const { value, error, onBlur, onChange: change } = field(name);
  return {
    anchor: anchor(name),
    rule: ruleOf(name),
    value,
    change: (next: Values[Name]) => {
      change(next);
      onChange?.(next);
    },
    onBlur,
    frame: {
      label: label ?? words(text),
      hint: hint ?? words(`${text}Hint`),
      error,
      optional: !required,
    },
    placeholder: placeholder ?? words(`${text}Placeholder`),
  };
}

/** The frame of a field of one's own. */
export function FormField<Values, Name extends keyof Values>(props: Bound<Values, Name> & { children: ReactNode }) {
  const { anchor, frame } = useField(props);
  return (
    <View {...anchor}>
      <FieldFrame {...frame}>{props.children}</FieldFrame>
    </View>
  );
}

/** A titled block of fields. */
export const FormSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <Section title={title} style={{ gap: spacing.lg }}>
    {children}
  </Section>
);

type TextKind = "words" | "code" | "digits" | "exact" | "long";

/** None offers the phone owner's own number or address: these forms are about others. */
const KEYBOARDS: Record<NonNullable<FieldRule["kind"]>, Partial<FieldProps>> = {
  email: { keyboardType: "email-address", autoCapitalize: "none", autoCorrect: false },
  phone: { keyboardType: "phone-pad", mono: true },
  site: { keyboardType: "url", autoCapitalize: "none", autoCorrect: false },
};
const KINDS: Record<TextKind, Partial<FieldProps>> = {
  words: { autoCapitalize: "words" },
  code: { autoCapitalize: "characters", autoCorrect: false, mono: true },
  digits: { keyboardType: "number-pad", mono: true },
  exact: { autoCapitalize: "none", autoCorrect: false, mono: true },
  long: { multiline: true },
};

/** Length and keyboard are those of the contract's rule. */
export function FormText<Values, Name extends keyof Values>(
  props: Bound<Values, Name> & { kind?: TextKind; trailing?: ReactNode; autoFocus?: boolean },
) {
  const { kind, trailing, autoFocus, disabled } = props;
  const { anchor, rule, value, change, onBlur, frame, placeholder } = useField(props);
  const shown = String(value ?? "");
  return (
    <View {...anchor}>
      <Field
        {...frame}
        placeholder={placeholder}
        value={shown}
        onChangeText={(text) => change(text as Values[Name])}
        onBlur={onBlur}
        maxLength={rule?.max && Math.max(rule.max, shown.length)} // a phone cuts a longer text that is already there
        editable={!disabled}
        trailing={trailing}
        autoFocus={autoFocus}
        autoComplete="off"
        {...(rule?.kind && KEYBOARDS[rule.kind])}
        {...(kind && KINDS[kind])}
      />
    </View>
  );
}

type FormChoiceProps<Values, Name extends keyof Values> = Bound<Values, Name> & {
  options: Choice<Values[Name]>[];
  chips?: boolean; // all in sight, for two or three
  fallback?: Values[Name]; // shown as chosen until another is
};

export function FormChoice<Values, Name extends keyof Values>(props: FormChoiceProps<Values, Name>) {
  const { options, chips, disabled, fallback } = props;
  const { anchor, value, change, frame, placeholder } = useField(props);
  const indexOf = (sought?: Values[Name]) => options.findIndex((option) => option.value === sought);
  const own = indexOf(value);
  const chosen = own < 0 ? indexOf(fallback) : own;
  if (chips) {
    return (
      <View {...anchor}>
        <FieldFrame {...frame} optional={false}>
          <View role="radiogroup" aria-label={frame.label} style={{ flexDirection: "row", flexWrap: "wrap", gap: 8 }}>
            {options.map((option, index) => (
              <Chip
                key={option.label}
                label={option.label}
                hint={option.description}
                selected={index === chosen}
                onPress={() => change(option.value)}
              />
            ))}
          </View>
        </FieldFrame>
      </View>
    );
  }
  return (
    <View {...anchor}>
      <SelectField
        label={frame.label ?? ""}
        hint={frame.hint}
        error={frame.error}
        optional={frame.optional}
        placeholder={placeholder}
        disabled={disabled}
        value={chosen < 0 ? null : chosen}
        options={options.map(({ label, description }, index) => ({ value: index, label, description }))}
        onChange={(index) => change(options[Number(index)]!.value)}
      />
    </View>
  );
}

type NumberProps = { min?: number; max?: number; step?: number; decimals?: number; unit?: string };

/**
 * Emptied, it is null, whatever it was at first: where a number is required, the contract's rule refuses that. Where none
 * is, what can't be read must not pass for an empty field.
 */
export function FormNumber<Values, Name extends keyof Values>(props: Bound<Values, Name> & NumberProps) {
  const { min, max, step, decimals, unit, required, disabled } = props;
  const { anchor, value, change, frame } = useField(props);
  return (
    <View {...anchor}>
      <NumberField
        label={frame.label ?? ""}
        hint={frame.hint}
        error={frame.error}
        optional={frame.optional}
        disabled={disabled}
        {...{ min, max, step, decimals, unit }}
        value={value as number | null}
        onChange={(next) => change(next as Values[Name])}
        onEmpty={(typed) => change((typed.trim() && !required ? Number.NaN : null) as Values[Name])}
      />
    </View>
  );
}

type MoneyProps = { currency?: string; cdfRate?: number | null };

export function FormMoney<Values, Name extends keyof Values>(props: Bound<Values, Name> & MoneyProps) {
  const { currency, cdfRate, disabled } = props;
  const { anchor, value, change, frame } = useField(props);
  return (
    <View {...anchor}>
      <MoneyField
        label={frame.label ?? ""}
        hint={frame.hint}
        error={frame.error}
        optional={frame.optional}
        editable={!disabled}
        currency={currency}
        cdfRate={cdfRate ?? undefined}
        value={value as number | null}
        // What can't be read as an amount must not pass for an empty field.
        onChange={(next, typed) => change((next === null && typed.trim() ? Number.NaN : next) as Values[Name])}
      />
    </View>
  );
}

/**
 * What is optional can be taken off again. `clearable={false}`: an update can't say so. A bound may be "today", whichever
 * day that is by then.
 */
export function FormDate<Values, Name extends keyof Values>(
  props: Bound<Values, Name> & { min?: string; max?: string; clearable?: boolean },
) {
  const { min, max, clearable, required, disabled } = props;
  const { anchor, value, change, frame, placeholder } = useField(props);
  const today = useToday();
  const dayOf = (bound?: string) => (bound === "today" ? today : bound);
  return (
    <View {...anchor}>
      <DateField
        label={frame.label ?? ""}
        hint={frame.hint}
        error={frame.error}
        optional={frame.optional}
        placeholder={placeholder}
        disabled={disabled}
        min={dayOf(min)}
        max={dayOf(max)}
        clearable={clearable ?? !required}
        value={value as string | null}
        onChange={(next) => change(next as Values[Name])}
      />
    </View>
  );
}

type RelationProps = Relation & { multiple?: boolean };

/** A relation: one option, or with `multiple` a list of them. */
export function FormRelation<Values, Name extends keyof Values>(props: Bound<Values, Name> & RelationProps) {
  const { kind, filter, parent, preload, create, multiple, disabled } = props;
  const space = useSpace();
  const { anchor, value, change, frame, placeholder } = useField(props);
  const set = (next: unknown) => change(next as Values[Name]);
  const given = multiple
    ? { multiple, value: value as LookupOption[], onChange: set }
    : { value: value as LookupOption | null, onChange: set };
  return (
    <View {...anchor}>
      <Many2oneField
        {...{ space, kind, filter, parent, preload, create, disabled, placeholder }}
        {...(given as { value: LookupOption | null; onChange(value: LookupOption | null): void })}
        {...frame}
        label={frame.label ?? ""}
      />
    </View>
  );
}
