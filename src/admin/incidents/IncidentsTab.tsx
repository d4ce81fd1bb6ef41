import LifeBuoy from "lucide-react-native/icons/life-buoy";
import SearchX from "lucide-react-native/icons/search-x";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { INCIDENT_FILTERS } from "@/contract/incidents";
import { useDebounced } from "@/erp/framework/list/useDebounced";
import type { Empty } from "@/erp/framework/states";
import { ConsoleList } from "../ConsoleList";
import { useAdminIncidents } from "../reads";
import { useRoutedChoice } from "../useRoutedChoice";
import { IncidentRow } from "./IncidentRow";

/** What customers reported, on all their spaces. */
export function IncidentsTab() {
  const t = useTranslations("erp.admin.incidents");
  const admin = useTranslations("incidents.admin");
  const [filter, setFilter] = useRoutedChoice(INCIDENT_FILTERS, "todo");
  const [search, setSearch] = useState("");
  const q = useDebounced(search.trim());
  const list = useAdminIncidents(filter, q);
  const empty = (): Empty => {
    if (q) return { icon: SearchX, title: t("noMatch", { q }), body: t("noMatchBody") };
    if (filter !== "todo") return { icon: LifeBuoy, title: admin("empty") };
    return { icon: LifeBuoy, title: admin("emptyTodo"), body: t("emptyTodoBody") };
  };
  return (
    <ConsoleList
      title={admin("title")}
      lead={t("lead")}
      list={{ ...list, refresh: list.query.refetch }}
      query={list.query}
      empty={empty()}
      search={{
        value: search,
        onChangeText: setSearch,
        placeholder: admin("searchPlaceholder"),
        label: admin("search"),
      }}
      filters={{
        label: t("filtersLabel"),
        value: filter,
        onChange: setFilter,
        options: INCIDENT_FILTERS.map((value) => ({
          value,
          label: t(`filters.${value}`),
          count: list.counts?.[value],
        })),
      }}
    >
      {(incident) => <IncidentRow incident={incident} />}
    </ConsoleList>
  );
}
