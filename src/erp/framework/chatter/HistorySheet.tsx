import { useInfiniteQuery } from "@tanstack/react-query";
import { useTranslations } from "use-intl";
import type { ChatterMessage, ChatterPage } from "@/contract/chatter";
import { api } from "@/core/api";
import { chatterKey } from "@/erp/framework/record/records";
import { QueryState } from "@/erp/framework/states";
import type { SheetState } from "@/erp/framework/useSheet";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { Sheet } from "@/ui/Sheet";
import { type ChatterPlace, chatterPath, PAGE } from "./data";
import { MessageItem } from "./MessageItem";

type HistorySheetProps = {
  sheet: SheetState;
  place: ChatterPlace;
  page: ChatterPage;
  messages: ChatterMessage[]; // those that the record's screen knows
};

export function HistorySheet({ sheet, place, page, messages }: HistorySheetProps) {
  const t = useTranslations("app.form.chatter");
  const older = useOlderMessages(place, page, sheet.visible);
  const all = [...messages, ...(older.data?.pages.flatMap((one) => one.messages) ?? [])];
  return (
    <Sheet visible={sheet.visible} onClose={sheet.onClose} title={t("history")}>
      <ListGroup inset={0}>
        {all.map((message) => (
          <MessageItem key={message.id} place={place} message={message} isWhole />
        ))}
      </ListGroup>
      {page.more && <QueryState query={older} rows={2} />}
      {older.hasNextPage && (
        <Button
          label={t("more")}
          variant="neutral"
          size="md"
          loading={older.isFetchingNextPage}
          onPress={() => older.fetchNextPage()}
        />
      )}
    </Sheet>
  );
}

type OlderPage = Pick<ChatterPage, "messages" | "more">;
const lastOf = ({ messages }: OlderPage) => messages.at(-1)?.id ?? 0;

/** What lies before the first page, read while the sheet is open. */
function useOlderMessages(place: ChatterPlace, page: ChatterPage, isOpen: boolean) {
  const first = lastOf(page);
  return useInfiniteQuery({
    queryKey: [...chatterKey(place.space, place.kind, place.id), "older", first],
    enabled: isOpen && page.more && first > 0,
    initialPageParam: first,
    queryFn: ({ pageParam, signal }) =>
      api<OlderPage>(`${chatterPath(place)}?before=${pageParam}&limit=${PAGE}`, { signal }),
    getNextPageParam: (last) => (last.more && last.messages.length ? lastOf(last) : undefined),
  });
}
