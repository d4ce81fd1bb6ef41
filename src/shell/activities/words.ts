import type { AccueilActivity } from "@/contract/accueil";
import { appLabelKey } from "@/shell/domains/registry";
import { useLabel } from "@/shell/domains/useLabel";
import { dots } from "@/ui/say";

/** The record that an activity belongs to: "Facturation · FAC/2026/0012". */
export function useRecordLabel() {
  const label = useLabel();
  return ({ app, record }: Pick<AccueilActivity, "app" | "record">): string =>
    app ? dots(label(appLabelKey(app)), record.name) : record.name;
}
