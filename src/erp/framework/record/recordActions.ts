import type { Icon } from "@/ui/icon";

/** Something that can be done with a record. The order of a screen's list counts. */
export type RecordAction = {
  key: string;
  label: string;
  icon?: Icon;
  tone?: "primary" | "secondary" | "danger"; // danger: always in the "more" sheet
  network?: "required" | "queue"; // required: not without the network
  loading?: boolean;
  hidden?: boolean;
  disabled?: boolean;
  confirm?: { title: string; message: string; confirmLabel: string };
  onPress(): unknown;
};

export const hasRecordActions = (actions: RecordAction[]): boolean => actions.some(({ hidden }) => !hidden);

/** Which action is the big button, which stand beside it, and which go into the "more" sheet. */
export function splitRecordActions(actions: RecordAction[]) {
  const visible = actions.filter(({ hidden }) => !hidden);
  const primary = visible.find(({ tone }) => tone === "primary");
  const ordinary = visible.filter((action) => action !== primary && action.tone !== "danger");
  const secondaries = ordinary.slice(0, primary ? 1 : 2);
  const more = visible.filter((action) => action !== primary && !secondaries.includes(action));
  return { primary, secondaries, more };
}
