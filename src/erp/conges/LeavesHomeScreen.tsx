import { useQuery } from "@tanstack/react-query";
import CalendarCheck from "lucide-react-native/icons/calendar-check";
import Inbox from "lucide-react-native/icons/inbox";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { LeaveRecord } from "@/contract/conges";
import {
  ListFallback,
  openScreen,
  QueryState,
  RowList,
  UnreadRows,
  useList,
  useRubricParam,
  useSpace,
} from "@/erp/framework";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { Button } from "@/ui/Button";
import { EmptyState } from "@/ui/EmptyState";
import { FilterChips } from "@/ui/FilterChips";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { Balances } from "./Balances";
import { leaveApprovals, pastLeaves, upcomingLeaves, useLeaveSummary } from "./data";
import { LeaveRow } from "./LeaveRow";

type Row = { id: string; part: "upcoming" | "past"; leave?: LeaveRecord }; // none: the part is empty
const rowsOf = (part: Row["part"], leaves: LeaveRecord[] = []): Row[] =>
  leaves.map((leave) => ({ id: `${part}-${leave.id}`, part, leave }));

/** One's own time off and what is left of it; for who decides on others', also the requests that wait. */
export function LeavesHomeScreen() {
  const t = useTranslations("erp.conges");
  const space = useSpace();
  const [view, setView] = useRubricParam("vue", ["mine", "approvals"], "mine", { valider: "approvals" });
  const summary = useLeaveSummary(space);
  const upcoming = useQuery(upcomingLeaves(space));
  const past = useList(pastLeaves(space));
  const isApprover = !!summary.data?.isApprover;
  const approvals = useQuery(leaveApprovals(space, isApprover));
  const isDeciding = isApprover && view === "approvals";

  const employee = summary.data?.employee;
  const isUnknown = employee === null;
  const request = () => openScreen(`/erp/${space}/conges/nouveau`);
  useCreateAction(employee ? { label: t("home.request"), network: "required", onPress: request } : null);

  const comingRows = rowsOf("upcoming", upcoming.data?.items);
  const ownRows: Row[] = [
    ...(upcoming.data && !comingRows.length ? [{ id: "none", part: "upcoming" as const }] : comingRows),
    ...rowsOf("past", past.items),
  ];
  const rows = isDeciding ? rowsOf("upcoming", approvals.data?.items) : isUnknown ? [] : ownRows;
  const reads = [summary, upcoming, past.query, ...(isApprover ? [approvals] : [])];
  return (
    <Screen back scroll={false}>
      <RowList
        list={{ items: rows, refresh: () => Promise.all(reads.map((read) => read.refetch())) }}
        heading={isDeciding ? undefined : ({ part }) => t(`home.${part}`)}
        inset={isDeciding ? undefined : 16}
        footer={
          !isDeciding &&
          !isUnknown &&
          past.hasMore && (
            <Button
              variant="ghost"
              label={t("home.more")}
              loading={past.query.isFetchingNextPage}
              onPress={past.loadMore}
              style={styles.more}
            />
          )
        }
        fallback={
          isDeciding ? (
            <ListFallback query={approvals} rows={3} empty={{ icon: Inbox, title: t("home.noApprovals") }} />
          ) : isUnknown ? (
            <EmptyState icon={CalendarCheck} title={t("home.noEmployeeTitle")} body={t("home.noEmployee")} />
          ) : (
            <QueryState query={summary.data ? upcoming : summary} rows={3} avatar={false} />
          )
        }
        header={
          <>
            <ScreenTitle title={t("title")} eyebrow={employee?.name} />
            <OfflineBanner readOnly />
            {isApprover && (
              <FilterChips
                label={t("home.segments")}
                value={view}
                onChange={setView}
                options={[
                  { value: "mine", label: t("home.mine") },
                  { value: "approvals", label: t("home.approvals"), count: summary.data?.toApprove },
                ]}
              />
            )}
            {!isDeciding && <UnreadRows path={`/erp/${space}/conges/leaves`} read={upcomingLeaves(space).queryKey} />}
            {!isDeciding && <Balances types={summary.data?.types ?? []} />}
            {!isDeciding && !summary.data && rows.length > 0 && <QueryState query={summary} rows={2} avatar={false} />}
            {!isDeciding && summary.data && !upcoming.data && rows.length > 0 && (
              <Section title={t("home.upcoming")}>
                <QueryState query={upcoming} rows={2} avatar={false} />
              </Section>
            )}
          </>
        }
      >
        {({ leave }) =>
          leave ? (
            <LeaveRow space={space} leave={leave} isOthers={isDeciding} />
          ) : (
            <View style={styles.none}>
              <T variant="small" color={colors.mutedForeground}>
                {t("home.noUpcoming")}
              </T>
            </View>
          )
        }
      </RowList>
    </Screen>
  );
}

const styles = StyleSheet.create({
  none: { padding: spacing.lg },
  more: { marginTop: spacing.md, alignSelf: "center" },
});
