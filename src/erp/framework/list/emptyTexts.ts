import type { GroupText } from "@/erp/framework/texts";
import type { ListState } from "./lists";

type Asked = Pick<ListState<never>, "q" | "filter" | "filters">;

/** What an empty list says: of the search, else of the filter, else of the list. `words` go before all. */
export function emptyTexts(
  { q, filter, filters }: Asked,
  text: GroupText,
  words: { empty?: string; emptyBody?: string } = {},
): { title: string; body?: string } {
  const isFirst = !filters.length || filter === filters[0];
  const title = text("emptyTitle");
  const ofTexts = () => {
    if (q) return { title: text("emptySearch", { q }) ?? text("empty") ?? title ?? "" };
    if (title && isFirst) return { title, body: text("empty") ?? text("emptyBody") };
    if (title) return { title: text("emptyFilter") ?? title };
    return { title: text(`empty.${filter}`) ?? text("empty") ?? "", body: text("emptyBody") };
  };
  const found = ofTexts();
  return { title: words.empty ?? found.title, body: words.emptyBody ?? found.body };
}
