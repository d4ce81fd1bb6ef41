import { useQuery } from "@tanstack/react-query";
import Users from "lucide-react-native/icons/users";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { Person } from "@/contract/agenda";
import { useDebounced } from "@/erp/framework/list/useDebounced";
import { SearchSheet } from "@/erp/framework/lookups/SearchSheet";
import { ListFallback } from "@/erp/framework/states";
import { erpRead, queryString, withoutFormer } from "@/offline/reads";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";

const FRESH = 600_000; // milliseconds

export type PeopleSource = "discussions" | "agenda"; // whose colleagues are offered
type PeoplePickerProps = {
  visible: boolean;
  onClose(): void;
  title: string;
  space: string;
  source: PeopleSource;
  selected: Person[];
  onDone(people: Person[]): void; // the caller closes the sheet
  single?: boolean;
};

/** Picks colleagues: one at a tap, or several that are confirmed together. */
export function PeoplePicker(props: PeoplePickerProps) {
  const { visible, onClose, title, space, source, selected, onDone, single } = props;
  const t = useTranslations("erp.projets.people");
  const [search, setSearch] = useState("");
  const [working, setWorking] = useState<Person[]>(); // none: nothing was ticked yet
  const q = useDebounced(search.trim());
  const people = withoutFormer(
    useQuery(
      // The server wants the search, also where there is none.
      erpRead<Person[]>(space, [source, "people", q], `${source}/people${queryString({ q }) || "?q="}`, {
        fresh: FRESH,
        keep: true,
        when: visible,
      }),
    ),
  );
  const chosen = working ?? selected;
  const isChosen = ({ userId }: Person) => chosen.some((one) => one.userId === userId);
  const end = (finish: () => void) => {
    setWorking(undefined);
    setSearch("");
    finish();
  };
  const tap = (person: Person) => {
    if (single) return end(() => onDone([person]));
    setWorking(isChosen(person) ? chosen.filter(({ userId }) => userId !== person.userId) : [...chosen, person]);
  };
  const count = chosen.length;
  return (
    <SearchSheet
      visible={visible}
      onClose={() => end(onClose)}
      title={title}
      search={search}
      onSearch={setSearch}
      placeholder={t("search")}
      footer={
        !single && (
          <Button label={count ? t("done", { count }) : t("doneNone")} onPress={() => end(() => onDone(chosen))} />
        )
      }
    >
      {people.data?.length ? (
        <ListGroup>
          {people.data.map((person) => (
            <ListRow
              key={person.userId}
              avatar={person.name}
              title={person.name}
              selected={single ? undefined : isChosen(person)}
              checked={single ? undefined : isChosen(person)}
              accessibilityRole={single ? "button" : "checkbox"}
              onPress={() => tap(person)}
            />
          ))}
        </ListGroup>
      ) : (
        <ListFallback
          query={people}
          rows={4}
          empty={{ icon: Users, title: t("none"), body: q ? t("noneBody", { q }) : undefined }}
        />
      )}
    </SearchSheet>
  );
}
