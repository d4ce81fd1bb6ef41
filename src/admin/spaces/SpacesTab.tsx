import Building2 from "lucide-react-native/icons/building-2";
import SearchX from "lucide-react-native/icons/search-x";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { SPACE_FILTERS } from "@/contract/admin";
import { useDebounced } from "@/erp/framework/list/useDebounced";
import type { Empty } from "@/erp/framework/states";
import { ConsoleList } from "../ConsoleList";
import { useAdminSpaces } from "../reads";
import { useRoutedChoice } from "../useRoutedChoice";
import { SpaceRow } from "./SpaceRow";

/** Every customer's space. */
export function SpacesTab() {
  const t = useTranslations("admin");
  const own = useTranslations("erp.admin.spaces");
  const [filter, setFilter] = useRoutedChoice(SPACE_FILTERS, "all");
  const [search, setSearch] = useState("");
  const q = useDebounced(search.trim());
  const list = useAdminSpaces(filter, q);
  const { items, total, query } = list;
  const counts = query.data?.pages[0]?.counts;
  const empty: Empty = q
    ? { icon: SearchX, title: t("spaces.emptySearch", { q }) }
    : { icon: Building2, title: t("spaces.empty"), body: filter === "failed" ? own("emptyFailed") : undefined };
  return (
    <ConsoleList
      title={t("spaces.title")}
      lead={own("lead")}
      list={{ ...list, refresh: query.refetch }}
      query={query}
      empty={empty}
      count={total > 0 && t("spaces.count", { shown: String(items.length), total: String(total) })}
      search={{
        value: search,
        onChangeText: setSearch,
        placeholder: t("spaces.searchPlaceholder"),
        label: t("spaces.searchLabel"),
      }}
      filters={{
        label: t("spaces.statusLabel"),
        value: filter,
        onChange: setFilter,
        options: SPACE_FILTERS.map((value) => ({ value, label: t(`statusTabs.${value}`), count: counts?.[value] })),
      }}
    >
      {(space) => <SpaceRow space={space} />}
    </ConsoleList>
  );
}
