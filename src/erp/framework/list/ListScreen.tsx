import type { Href } from "expo-router";
import type { ReactNode } from "react";
import { openScreen } from "@/erp/framework/open";
import { useSpace } from "@/erp/framework/record/records";
import { useCompanyName } from "@/erp/framework/space";
import { type Empty, ListFallback } from "@/erp/framework/states";
import { type TextGroup, useGroupTexts } from "@/erp/framework/texts";
import { useUntilRead } from "@/erp/framework/writes/useWaiting";
import type { OutboxItem } from "@/offline/outbox/records";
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
import { QueuedRows } from "./QueuedRows";
import { RowList, type Rows } from "./RowList";

type Word = "title" | "eyebrow" | "lead" | "count" | "new" | "empty" | "emptyBody" | "queuedTitle" | "queuedLead";
type ListScreenProps<Row extends { id: number | string }> = Rows<Row> & {
  list: ListState<Row>;
  texts: TextGroup; // what the group has shows: title, eyebrow (else the company), lead, search, filters.*, count, empty…, new
  words?: Partial<Record<Word, string>>; // in place of the group's; "": none
  icon: Icon; // of the empty state
  avatar?: boolean; // rows begin with a picture
  denied?: Empty;
  create?: { to: Href | (() => void); network?: "queue" | "required"; inEmpty?: boolean } | false; // inEmpty: there instead, while nothing is searched
  counts?: Record<string, number>; // on the filter chips
  queued?: OutboxItem[]; // creations that wait, over the rows
  top?: ReactNode; // over the search
  chips?: ReactNode; // over the filters
  tools?: ReactNode; // under them
  actions?: ReactNode;
  footer?: ReactNode;
  onScan?(): void; // a button in the search
  readOnly?: true; // nothing is saved here without the network
};

const NONE: OutboxItem[] = [];

/** A domain's list: title, search, filters, rows, and the claim on the create button. */
export function ListScreen<Row extends { id: number | string }>(props: ListScreenProps<Row>) {
  const {
    list,
    texts,
    words = {},
    icon,
    avatar = false,
    denied,
    create,
    counts,
    queued = NONE,
    children,
    heading,
  } = props;
  const { top, chips, tools, actions, footer, onScan, readOnly } = props;
  const company = useCompanyName(useSpace());
  const text = useGroupTexts(texts);
  const waiting = useUntilRead(queued, list.query.dataUpdatedAt);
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
            <QueuedRows items={waiting} text={text} title={words.queuedTitle} lead={words.queuedLead} />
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
