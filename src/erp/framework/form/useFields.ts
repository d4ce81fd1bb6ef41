import { useRef, useState, useSyncExternalStore } from "react";
import type { LayoutChangeEvent, ScrollView, View } from "react-native";
import { useTranslations } from "use-intl";
import type { FieldIssue } from "@/contract/errors";
import { observable } from "@/core/observable";
import { useReducedMotion } from "@/ui/useReducedMotion";
import { groupIssues, type Issues, isCode } from "./issues";

/** What the bound fields stand on, in a form of either kind. */
export type FormFields<Values> = {
  values: Values;
  errors: Partial<Record<keyof Values, string>>;
  dirty: boolean;
  submitting: boolean;
  field<Name extends keyof Values>(
    name: Name,
  ): { value: Values[Name]; onChange(value: Values[Name]): void; error?: string; onBlur(): void };
  text<Name extends keyof Values>(
    name: Name,
  ): { value: Values[Name]; onChangeText(text: string): void; error?: string; onBlur(): void };
  set<Name extends keyof Values>(name: Name, value: Values[Name]): void;
  anchor(name: keyof Values): { ref(view: View | null): void; collapsable: false }; // on the field's frame, to scroll there
  reset(values?: Values): void;
  submit(): Promise<void>; // sends what `set` has just set
};

type State<Values> = {
  values: Values;
  baseline: Values;
  attempted: boolean; // a submit was tried since the last baseline
  touched: string[]; // fields that lost the focus
  server: Record<string, string>; // the server's own objections, by field
  submitting: boolean;
  isSaved: boolean; // nothing was changed since the last save: a second press does nothing
};

export type ErrorText<Values> = (path: string, code: string, values: Values) => string | null | undefined;

type Handlers = {
  change(value: unknown): void;
  onBlur(): void;
  anchor: { ref(view: View | null): void; collapsable: false };
};

const asText = (values: unknown) => JSON.stringify(values);

/** A form's state, and each field's handlers, made once: a field that didn't change isn't drawn again. */
function createCore<Values extends object>(initial: Values) {
  const anchors = new Map<string, View>();
  const made = new Map<string, Handlers>();
  const store = observable<State<Values>>({
    values: initial,
    baseline: initial,
    attempted: false,
    touched: [],
    server: {},
    submitting: false,
    isSaved: false,
  });
  const make = (name: string): Handlers => ({
    change(value) {
      const { values, server } = store.get();
      const { [name]: _gone, ...others } = server;
      store.set({ values: { ...values, [name]: value }, server: others, isSaved: false });
    },
    onBlur() {
      const { touched } = store.get();
      if (!touched.includes(name)) store.set({ touched: [...touched, name] });
    },
    anchor: {
      collapsable: false,
      ref(view) {
        if (view) anchors.set(name, view);
        else anchors.delete(name);
      },
    },
  });
  const handlersOf = (name: keyof Values): Handlers => {
    const handlers = made.get(String(name)) ?? make(String(name));
    made.set(String(name), handlers);
    return handlers;
  };
  return { store, anchors, handlersOf };
}

/** Values, checks and errors: the core of every form. `check` lists what the contract has against the values. */
export function useFields<Values extends object>(
  initial: Values,
  check: (values: Values, baseline: Values) => FieldIssue[],
  errorText?: ErrorText<Values>,
) {
  const errorTexts = useTranslations("errors");
  const isReduced = useReducedMotion();
  const scrollRef = useRef<ScrollView>(null);
  const content = useRef<{ view: View | null; top: number }>({ view: null, top: 0 });
  const [{ store, anchors, handlersOf }] = useState(() => createCore(initial));
  const state = useSyncExternalStore(store.subscribe, store.get, store.get);
  const { values, baseline, attempted, touched, server, submitting } = state;

  const textOf = ({ path, message }: FieldIssue): string => {
    const own = errorText?.(path, message, store.get().values);
    if (own !== null && own !== undefined) return own;
    const code = isCode(message) && errorTexts.has(message as "generic") ? message : "validation_failed";
    return errorTexts(code as "generic");
  };
  const isChecked = attempted || touched.length > 0;
  const issues: Issues = groupIssues(isChecked ? check(values, baseline) : [], Object.keys(values));
  const errors: Partial<Record<keyof Values, string>> = {};
  for (const name of Object.keys(values)) {
    const issue = attempted || touched.includes(name) ? issues.fields[name] : undefined;
    const text = server[name] ?? (issue && textOf(issue));
    if (text) errors[name as keyof Values] = text;
  }

  const scrollToTop = () => scrollRef.current?.scrollTo({ y: 0, animated: !isReduced });
  /** To the uppermost of them. False: none is on the screen. */
  const scrollTo = (names: string[]): boolean => {
    const views = names.flatMap((name) => anchors.get(name) ?? []);
    const { view: body, top } = content.current;
    let uppermost = Infinity;
    const jump = (_x: number, y: number) => {
      if (y >= uppermost) return;
      uppermost = y;
      scrollRef.current?.scrollTo({ y: Math.max(0, top + y - 16), animated: !isReduced });
    };
    if (body) for (const view of views) view.measureLayout(body, jump, () => undefined);
    return views.length > 0;
  };

  const fields: Omit<FormFields<Values>, "submit"> = {
    values,
    errors,
    dirty: asText(values) !== asText(baseline),
    submitting,
    field: (name) => ({
      value: values[name],
      onChange: handlersOf(name).change,
      error: errors[name],
      onBlur: handlersOf(name).onBlur,
    }),
    text: (name) => ({
      value: values[name],
      onChangeText: handlersOf(name).change,
      error: errors[name],
      onBlur: handlersOf(name).onBlur,
    }),
    set: (name, value) => handlersOf(name).change(value),
    anchor: (name) => handlersOf(name).anchor,
    reset(next) {
      const fresh = next ?? store.get().baseline;
      store.set({ values: fresh, baseline: fresh, attempted: false, touched: [], server: {}, isSaved: false });
    },
  };
  /** The stored values have changed beneath the form: what the person changed stays. */
  const follow = (stored: Values): void => {
    const { values: typed, baseline: former } = store.get();
    const isTyped = ([name, value]: [string, unknown]) => asText(value) !== asText(former[name as keyof Values]);
    const own = Object.fromEntries(Object.entries(typed).filter(isTyped));
    store.set({ values: { ...stored, ...own }, baseline: stored });
  };
  /** For the view that holds the fields, directly in what scrolls. */
  const body = {
    collapsable: false,
    ref(view: View | null) {
      content.current.view = view;
    },
    onLayout({ nativeEvent }: LayoutChangeEvent) {
      content.current.top = nativeEvent.layout.y;
    },
  };
  return { fields, baseline, store, textOf, follow, scrollRef, body, scrollToTop, scrollTo };
}
