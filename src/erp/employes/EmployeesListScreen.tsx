import { useQuery } from "@tanstack/react-query";
import Banknote from "lucide-react-native/icons/banknote";
import UserSearch from "lucide-react-native/icons/user-search";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { ListScreen, openRecord, openScreen, useErpContext, useList, useSpace } from "@/erp/framework";
import { FilterChips } from "@/ui/FilterChips";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { departments, employeeList, useEmployeePhoto } from "./data";

const ALL = "all";

/** The directory of the space. */
export function EmployeesListScreen() {
  const t = useTranslations("erp.employes");
  const space = useSpace();
  const [department, setDepartment] = useState(ALL);
  const list = useList(employeeList(space, department === ALL ? undefined : department));
  const groups = useQuery(departments(space));
  const photoOf = useEmployeePhoto(space);
  const hasPayroll = useErpContext(space).data?.apps.includes("paie");
  return (
    <ListScreen
      list={{ ...list, refresh: () => Promise.all([list.refresh(), groups.refetch()]) }}
      texts="erp.employes.list"
      icon={UserSearch}
      avatar
      words={{
        title: t("title"),
        ...(list.q && { empty: t("list.emptyTitle"), emptyBody: t("list.emptySearch", { q: list.q }) }),
      }}
      create={!!list.first?.canCreate && { to: `/erp/${space}/employes/nouveau` }}
      chips={
        groups.data &&
        groups.data.length > 1 && (
          <FilterChips
            label={t("list.departments")}
            value={department}
            onChange={setDepartment}
            options={[
              { value: ALL, label: t("list.all") },
              ...groups.data.map(({ id, name, count }) => ({ value: String(id), label: name, count })),
            ]}
          />
        )
      }
      tools={
        hasPayroll && (
          <ListGroup>
            <ListRow
              icon={Banknote}
              title={t("payroll.entry")}
              subtitle={t("payroll.entryHint")}
              onPress={() => openScreen(`/erp/${space}/employes/paie`)}
            />
          </ListGroup>
        )
      }
    >
      {(person) => (
        <ListRow
          avatar={person.name}
          avatarUri={photoOf(person)}
          title={person.name}
          subtitle={dots(person.jobTitle, person.department?.name) || undefined}
          pill={person.isMe ? t("list.me") : undefined}
          pillTone="info"
          onPress={() => openRecord(space, "employee", person.id)}
        />
      )}
    </ListScreen>
  );
}
