import { useQuery } from "@tanstack/react-query";
import Users from "lucide-react-native/icons/users";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { TimesheetMember } from "@/contract/feuilles-de-temps";
import { ListFallback, openScreen, RowList, useSpace, useTeamFormat } from "@/erp/framework";
import { Card } from "@/ui/Card";
import { ListRow } from "@/ui/ListRow";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { T, useFontScale } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { teamWeek, useCanSeeTeam } from "./data";
import { HoursBar } from "./HoursBar";
import { useShownWeek, WeekNav } from "./useShownWeek";

/** Who of the team logged how much in a week. */
export function TeamWeekScreen() {
  const t = useTranslations("erp.feuilles-de-temps.team");
  const { hours } = useTeamFormat();
  const space = useSpace();
  const week = useShownWeek();
  const query = useQuery(teamWeek(space, week.monday));
  const canSeeTeam = useCanSeeTeam(space);
  const { members = [], total = 0 } = query.data ?? {};
  const open = (id: number) => openScreen(`/erp/${space}/feuilles-de-temps/equipe/${id}?start=${week.monday}`);
  return (
    <Screen back scroll={false}>
      <RowList
        list={{ items: members.map((member) => ({ id: member.employee.id, member })), refresh: query.refetch }}
        fallback={
          <ListFallback query={query} rows={3} empty={{ icon: Users, title: t("emptyTitle"), body: t("empty") }} />
        }
        header={
          <>
            <ScreenTitle title={t("title")} eyebrow={week.title} />
            <OfflineBanner readOnly />
            <WeekNav week={week} />
            {query.data && (
              <Card style={styles.totals}>
                <View>
                  <T variant="caption" color={colors.mutedForeground}>
                    {t("total")}
                  </T>
                  <T variant="kpi">{hours(total)}</T>
                </View>
                <T variant="caption" color={colors.mutedForeground}>
                  {t("people", { count: members.length })}
                </T>
              </Card>
            )}
            {canSeeTeam === false && (
              <T variant="small" color={colors.mutedForeground}>
                {t("onlyMe")}
              </T>
            )}
          </>
        }
      >
        {({ id, member }) => <MemberRow member={member} onPress={() => open(id)} />}
      </RowList>
    </Screen>
  );
}

function MemberRow({ member, onPress }: { member: TimesheetMember; onPress(): void }) {
  const t = useTranslations("erp.feuilles-de-temps.team");
  const { employee, days } = member;
  const total = useTeamFormat().hours(member.total);
  const isLarge = useFontScale() > 1.15; // the names need the room
  const worked = days.filter(({ hours }) => hours > 0).length;
  return (
    <ListRow
      avatar={employee.name}
      title={employee.name}
      titleLines={2}
      subtitle={total}
      accessibilityLabel={t("a11y", { name: employee.name, total, days: worked })}
      trailing={
        !isLarge && (
          <View style={styles.bars} aria-hidden>
            {days.map(({ date, hours }) => (
              <HoursBar key={date} hours={hours} height={20} />
            ))}
          </View>
        )
      }
      chevron
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  totals: { flexDirection: "row", flexWrap: "wrap", justifyContent: "space-between", alignItems: "flex-end" },
  bars: { flexDirection: "row", gap: spacing.xs, pointerEvents: "none" },
});
