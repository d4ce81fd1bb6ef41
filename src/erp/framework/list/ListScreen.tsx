import type { Href } from "expo-router";
import type { ReactNode } from "react";
import { openScreen } from "@/erp/framework/open";
import { useSpace } from "@/erp/framework/record/records";
import { useCompanyName } from "@/erp/framework/space";
import { type Empty, ListFallback } from "@/erp/framework/states";
import { type TextGroup, useGroupTexts } from "@/erp/framework/texts";
import type { Unread } from "@/erp/framework/writes/useWaiting";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { EmptyState } from "@/ui/EmptyState";
import { FilterChips } from "@/ui/FilterChips";
import type { Icon } from "@/ui/icon";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { SearchBar } from "@/ui/SearchBar";
import { stateOf } from "@/ui/stateOf";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { emptyTexts } from "./emptyTexts";
import type { ListState } from "./lists";
import { RowList, type Rows } from "./RowList";
import { UnreadRows } from "./UnreadRows";

type Word = "title" | "eyebrow" | "lead" | "count" | "new" | "empty" | "emptyBody" | "queuedTitle" | "queuedLead";
type ListScreenProps<Row extends { id: number | string }> = Rows<Row> & {
  list: ListState<Row>;
  /**
   * The group of texts that the screen shows: title, eyebrow, lead, search, `filters.<name>`, count, empty, emptyBody,
   * new. What the group doesn't have doesn't show; without an eyebrow the company's name does.
   */
  texts: TextGroup;
  /** Single texts in place of the group's. "" leaves one out. */
  words?: Partial<Record<Word, string>>;
  /** Stands over the text of an empty list. */
  icon: Icon;
  /** The rows begin with a picture. Default: false. */
  avatar?: boolean;
  /** What shows when the person may not see the list. Default: a common text. */
  denied?: Empty;
  /** The create button. `inEmpty`: while the list is empty and nothing is searched, it stands there instead. */
  create?: { to: Href | (() => void); network?: "queue" | "required"; inEmpty?: boolean } | false;
  /** Numbers on the filters, by their names. */
  counts?: Record<string, number>;
  /** Which of the new records that the list doesn't hold yet belong to it. They stand over the rows. Default: all. */
  holds?(write: Unread): boolean;
  /** Stands over the search. */
  top?: ReactNode;
  /** Stands over the filters. */
  chips?: ReactNode;
  /** Stands under the filters. */
  tools?: ReactNode;
  actions?: ReactNode;
  footer?: ReactNode;
  /** Gives the search a button that scans a code. */
  onScan?(): void;
  /** Nothing is saved here without the network, so the banner doesn't promise it. */
  readOnly?: true;
};

/** A domain's list: title, search, filters, rows, and the claim on the create button. */
export function ListScreen<Row extends { id: number | string }>(props: ListScreenProps<Row>) {
  const { list, texts, words = {}, icon, avatar = false, denied, create, counts, holds, children, heading } = props;
  const { top, chips, tools, actions, footer, onScan, readOnly } = props;
  const company = useCompanyName(useSpace());
  const text = useGroupTexts(texts);
  const word = (key: Word) => words[key] ?? text(key, { count: list.total });
  const label = word("new") ?? "";
  const press = () => create && (typeof create.to === "function" ? create.to() : openScreen(create.to));
  const isRead = stateOf(list.query) === "data";
  const isEmpty = isRead && !list.items.length && !list.search;
  const isInEmpty = !!create && !!create.inEmpty && isEmpty;
  useCreateAction(create && !isInEmpty ? { label, network: create.network, onPress: press } : null);

  const empty: Empty = { icon, ...emptyTexts(list, text, words) };
  if (isInEmpty) empty.action = { label, onPress: press };
  const isDenied = stateOf(list.query) === "denied";
  const count = isRead && word("count");
  return (
    <Screen back scroll={false} actions={actions} footer={footer}>
      <RowList
        list={list}
        heading={heading}
        inset={avatar ? undefined : 16}
        loading={text("loadingMore")}
        fallback={
          isDenied && denied ? (
            <EmptyState {...denied} />
          ) : (
            <ListFallback query={list.query} empty={empty} avatar={avatar} />
          )
        }
        header={
          <>
            <ScreenTitle title={word("title") ?? ""} eyebrow={word("eyebrow") ?? company} lead={word("lead")} />
            <OfflineBanner readOnly={readOnly} />
            {top}
            <UnreadRows
              path={list.path}
              read={list.key}
              holds={holds}
              title={word("queuedTitle")}
              lead={word("queuedLead")}
            />
            {text("search") && (
              <SearchBar
                value={list.search}
                onChangeText={list.setSearch}
                placeholder={text("search")}
                onScan={onScan}
              />
            )}
            {chips}
            {list.filters.length > 1 && (
              <FilterChips
                label={text("filterLabel") ?? text("filtersLabel") ?? text("filter") ?? word("title") ?? ""}
                value={list.filter}
                onChange={(filter) => list.setFilter(String(filter))}
                options={list.filters.map((value) => ({
                  value,
                  label: text(`filters.${value}`) ?? text(value) ?? value,
                  count: counts?.[value],
                }))}
              />
            )}
            {tools}
            {count && (
              <T variant="caption" color={colors.mutedForeground}>
                {count}
              </T>
            )}
          </>
        }
      >
        {children}
      </RowList>
    </Screen>
  );
}
