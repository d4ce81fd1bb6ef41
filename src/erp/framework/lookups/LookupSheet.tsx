import type { UseQueryResult } from "@tanstack/react-query";
import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { LookupOption } from "@/contract/fields";
import type { LookupPage, LookupScope } from "@/contract/lookup";
import { useErrorText } from "@/core/errorText";
import { useDebounced } from "@/erp/framework/list/useDebounced";
import { useLatest } from "@/erp/framework/useLatest";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "@/ui/Button";
import { Lasting } from "@/ui/Lasting";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { LookupChoices } from "./LookupChoices";
import { useLookupCreate } from "./lookups";
import { SearchSheet } from "./SearchSheet";

const PAUSE = 250; // milliseconds without a key before a search

export type LookupSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  space: string;
  scope: LookupScope;
  preload: boolean;
  all: UseQueryResult<LookupPage>; // the whole table, where the field loads it
  recent: LookupOption[];
  chosen: number[];
  multiple: boolean;
  isCreatable: boolean;
  onPick: (option: LookupOption) => void;
};

/** Searches what a relation field chooses from. With `multiple` it stays open for further choices. */
export function LookupSheet({ visible, onClose, title, isCreatable, onPick, ...field }: LookupSheetProps) {
  const t = useTranslations("app.form.many2one");
  const { online } = useConnectivity();
  const [search, setSearch] = useState("");
  const [asked, setAsked] = useState({ text: "", pages: 0 }); // how often more was asked for, of which text
  const text = useDebounced(search.trim(), PAUSE);
  const pages = asked.text === text ? asked.pages : 0;
  const close = () => {
    setSearch(""); // whoever opens it again seeks something else
    setAsked({ text: "", pages: 0 });
    onClose();
  };
  const pick = (option: LookupOption) => {
    onPick(option);
    if (!field.multiple) close();
  };
  const create = useCreation({ ...field, onPick: pick }, () => setSearch(""));
  return (
    <SearchSheet visible={visible} onClose={close} title={title} search={search} onSearch={setSearch}>
      <Lasting>
        {!online && (
          <T variant="small" color={colors.mutedForeground} aria-live="polite">
            {t("offline")}
          </T>
        )}
      </Lasting>
      <LookupChoices
        {...field}
        isOpen={visible}
        title={title}
        text={text}
        pages={pages}
        onMore={() => setAsked({ text, pages: pages + 1 })}
        onPick={pick}
      >
        {isCreatable && online && text !== "" && text === search.trim() && (
          <Button
            label={t("create", { name: text })}
            icon={Plus}
            variant="outline"
            loading={create.isBusy}
            onPress={() => create.run(text)}
          />
        )}
      </LookupChoices>
    </SearchSheet>
  );
}

type Creator = Pick<LookupSheetProps, "space" | "scope" | "chosen" | "multiple" | "onPick">;

/**
 * Creates a record from a name and chooses it. It belongs to the sheet, which outlives its closing, and not to the
 * button: after a lost answer, a second attempt must bear the same key, or there would be two records.
 */
function useCreation({ space, scope, chosen, multiple, onPick }: Creator, onCreated: () => void) {
  const errors = useTranslations("errors");
  const errorText = useErrorText();
  const { mutateAsync, isPending } = useLookupCreate(space, scope.kind);
  const about = `create ${scope.kind}`;
  const take = useLatest((made: LookupOption | null) => {
    if (!made) return toast.show({ message: errors("idempotency_write_done"), tone: "success", about });
    toast.clear(about);
    onCreated();
    if (!multiple || !chosen.includes(made.id)) onPick(made);
  });
  return {
    isBusy: isPending,
    run: (name: string) =>
      mutateAsync(name).then(take, (failure) => toast.show({ message: errorText(failure), tone: "danger", about })),
  };
}
