import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { LookupOption } from "@/contract/fields";
import { ERP_LOOKUP_DEFAULT_LIMIT, ERP_LOOKUP_MAX_LIMIT } from "@/contract/lookup";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "@/ui/Button";
import { NotYetSeenState } from "@/ui/EmptyState";
import { ErrorState } from "@/ui/ErrorState";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { SkeletonList } from "@/ui/SkeletonList";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { asksSpace, choicesOf } from "./choices";
import type { LookupSheetProps } from "./LookupSheet";
import { useLookupSearch } from "./lookups";

type LookupChoicesProps = Omit<LookupSheetProps, "visible" | "onClose" | "isCreatable"> & {
  isOpen: boolean;
  text: string;
  pages: number;
  onMore: () => void;
  children: ReactNode; // offers to create the record that nothing here is called like
};

/** The choices for a text. */
export function LookupChoices(props: LookupChoicesProps) {
  const { space, scope, preload, all, isOpen, title, text, pages, onMore, children, ...rows } = props;
  const t = useTranslations("app.form.many2one");
  const { online } = useConnectivity();
  const table = { preload, table: all.data, isTableFailed: all.isError, text };
  const isAsked = asksSpace(table);
  const limit = pages > 0 ? ERP_LOOKUP_MAX_LIMIT : ERP_LOOKUP_DEFAULT_LIMIT;
  const search = useLookupSearch(space, scope, text, limit, isOpen && isAsked);
  const isFormer = search.isPlaceholderData;
  const known = { ...table, found: search.data, isFormer, recent: props.recent, pages, online };
  const { recent, items, more } = choicesOf(known);

  const hasRecent = text === "" && recent.length > 0;
  const query = isAsked ? search : all;
  const isLoading = !items && query.isLoading;
  const isNew = !items?.some(({ label }) => label.trim().toLocaleLowerCase() === text.toLocaleLowerCase());
  return (
    <>
      {(hasRecent || !!items?.length) && (
        <View role={rows.multiple ? "group" : "radiogroup"} aria-label={title} style={styles.choices}>
          {hasRecent && (
            <Section title={t("recent")}>
              <OptionRows {...rows} options={recent} />
            </Section>
          )}
          {!!items?.length && <OptionRows {...rows} options={items} />}
        </View>
      )}
      {!items && !online && !hasRecent && <NotYetSeenState />}
      {isLoading && <SkeletonList rows={4} avatar={false} />}
      {!items && !isLoading && online && query.isError && <ErrorState error={query.error} onRetry={query.refetch} />}
      {items?.length === 0 && !hasRecent && (
        <T color={colors.mutedForeground} style={styles.none}>
          {t("none")}
        </T>
      )}
      {more && <Button label={t("more")} variant="ghost" onPress={onMore} />}
      {isNew && !isLoading && !(isAsked && isFormer) && children}
    </>
  );
}

type Picking = Pick<LookupSheetProps, "chosen" | "multiple" | "onPick">;

const OptionRows = ({ options, chosen, multiple, onPick }: Picking & { options: LookupOption[] }) => (
  <ListGroup inset={spacing.lg}>
    {options.map((option) => (
      <OptionRow
        key={option.id}
        option={option}
        checked={chosen.includes(option.id)}
        multiple={multiple}
        onPick={onPick}
      />
    ))}
  </ListGroup>
);

type OptionRowProps = Pick<Picking, "multiple" | "onPick"> & { option: LookupOption; checked: boolean };

function OptionRow({ option, checked, multiple, onPick }: OptionRowProps) {
  return (
    <View style={checked && styles.chosen}>
      <ListRow
        title={option.label}
        titleLines={2}
        subtitle={option.detail ?? undefined}
        selected={checked}
        checked={multiple ? checked : undefined}
        accessibilityRole={multiple ? "checkbox" : "radio"}
        onPress={() => onPick(option)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  choices: { gap: spacing.md },
  none: { paddingVertical: spacing.lg, textAlign: "center" },
  chosen: { backgroundColor: colors.infoSoft },
});
