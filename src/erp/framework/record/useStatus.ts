import { type TextGroup, useGroupTexts } from "@/erp/framework/texts";
import type { Icon } from "@/ui/icon";
import type { Tone } from "@/ui/theme";

export type Status = { label: string; tone: Tone; icon?: Icon };
/** How each state looks. */
export type StatusTable = Record<string, Tone | { tone: Tone; icon: Icon }>;

const lookOf = (table: StatusTable, state: string): Omit<Status, "label"> => {
  const look = table[state] ?? "neutral";
  return typeof look === "string" ? { tone: look } : look;
};

/** A record's state in words. `key`: of its text, where that isn't the state itself. Without a text there is no label. */
export function useStatus(texts: TextGroup, table: StatusTable) {
  const text = useGroupTexts(texts);
  return (state: string, key = state, values?: Record<string, string | number>): Status => ({
    label: text(key, values) ?? "",
    ...lookOf(table, state),
  });
}
