import ChevronRight from "lucide-react-native/icons/chevron-right";
import FolderKanban from "lucide-react-native/icons/folder-kanban";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { ProjectSummary } from "@/contract/projets";
import { useDates } from "@/core/dates";
import { ListScreen, openScreen, useList, useSpace } from "@/erp/framework";
import { Avatar } from "@/ui/Avatar";
import { StatusPill } from "@/ui/StatusPill";
import { dots, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { projectList } from "./data";

/** Projects are made on a computer; here their tasks are worked on. */
export function ProjectsScreen() {
  const t = useTranslations("erp.projets");
  const space = useSpace();
  const list = useList(projectList(space));
  const isMine = list.filter === "mine";
  return (
    <ListScreen
      list={list}
      texts="erp.projets.list"
      icon={FolderKanban}
      words={{
        title: t("title"),
        empty: list.q ? t("list.noMatch", { q: list.q }) : t(isMine ? "list.emptyMine" : "list.empty"),
        emptyBody: t(list.q ? "list.noMatchBody" : "list.emptyBody"),
      }}
    >
      {(project) => <ProjectRow space={space} project={project} />}
    </ListScreen>
  );
}

function ProjectRow({ space, project }: { space: string; project: ProjectSummary }) {
  const t = useTranslations("erp.projets.list");
  const dates = useDates();
  const { id, name, manager, customer, dateStart, dateEnd, openTasks, lateTasks, myTasks } = project;
  const people = dots(manager, customer);
  const late = lateTasks > 0 ? t("late", { count: lateTasks }) : "";
  const mine = myTasks > 0 ? t("mine", { count: myTasks }) : "";
  const end = dates.digits(dateEnd);
  const span = !end ? "" : dateStart ? `${dates.digits(dateStart)} → ${end}` : t("until", { date: end });
  return (
    <Pressable
      role="button"
      aria-label={say(name, people, t("open", { count: openTasks }), late, mine, span)}
      onPress={() => openScreen(`/erp/${space}/projets/${id}`)}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <View style={styles.top}>
        <Avatar name={name} square size={44} />
        <View style={styles.texts}>
          <T variant="smallStrong" numberOfLines={2}>
            {name}
          </T>
          {people !== "" && (
            <T variant="caption" color={colors.mutedForeground} numberOfLines={1}>
              {people}
            </T>
          )}
        </View>
        <ChevronRight size={iconSize.md - 2} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
      </View>
      <View style={styles.marks}>
        <T variant="caption">
          <T variant="num">{openTasks}</T> {t("openWord", { count: openTasks })}
        </T>
        {late !== "" && <StatusPill size="sm" tone="attention" label={late} />}
        {mine !== "" && <StatusPill size="sm" tone="info" label={mine} />}
        {span !== "" && (
          <T variant="caption" color={colors.mutedForeground} style={styles.span}>
            {span}
          </T>
        )}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm, padding: spacing.lg },
  pressed: { backgroundColor: colors.muted },
  top: { flexDirection: "row", alignItems: "center", gap: spacing.md },
  texts: { flex: 1, gap: 2 },
  marks: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: spacing.sm },
  span: { marginLeft: "auto" },
});
