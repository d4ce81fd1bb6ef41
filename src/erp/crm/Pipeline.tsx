/*
 * Shows the opportunities as a board with a column for each stage. The search text and the scope
 * go into the read from pipeline, whose answer carries stages and leads separately; they are
 * joined here by stage id. Each card opens its opportunity, and nothing is moved from the board.
 * The create action is registered only once the rights allow it.
 */
import { useQuery } from "@tanstack/react-query";
import CalendarClock from "lucide-react-native/icons/calendar-clock";
import Handshake from "lucide-react-native/icons/handshake";
import { memo, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { PipelineLead } from "@/contract/crm";
import {
  BoardScreen,
  openRecord,
  openScreen,
  useCompanyName,
  useDebounced,
  useRights,
  useRubricParam,
  useSpace,
} from "@/erp/framework";
import { withoutFormer } from "@/offline/reads";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { Stars } from "@/ui/Stars";
import { StatusPill } from "@/ui/StatusPill";
import { say } from "@/ui/say";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { pipeline, usePlannedText } from "./data";

/**
 * Each value serves three times: as the route parameter, as the option's value and as its
 * translation key. A new scope therefore needs a text of the same name.
 */
const SCOPES = ["all", "mine"] as const;

/** The opportunities by stage. They are opened here, and moved on their own screen. */
export function Pipeline() {
  const t = useTranslations("erp.crm.pipeline");
  const space = useSpace();
  const [search, setSearch] = useState("");
  const [scope, setScope] = useRubricParam("portee", SCOPES, "all");
  // The field keeps the raw text while the read uses it trimmed and delayed. Typing " nyota " asks
  // for "nyota", and a trailing space alone does not lead to another read.
  const read = pipeline(space, useDebounced(search.trim()), scope === "mine");
  const query = withoutFormer(useQuery(read));
  const rights = useRights(space, "crm").data;
  const { format } = useMoneyFormat();
  // The hook is called on each render and receives null while the rights are loading or do not
  // include creating, as a hook may not be called conditionally.
  useCreateAction(rights?.create ? { label: t("new"), onPress: () => openScreen(`/erp/${space}/crm/nouveau`) } : null);
  // Until an answer arrives the board has no columns and no cards. The defaults apply to undefined
  // only.
  const { stages = [], leads = [], truncated } = query.data ?? {};
  return (
    <BoardScreen
      title={t("title")}
      eyebrow={useCompanyName(space)}
      search={{ value: search, onChange: setSearch, placeholder: t("search") }}
      scope={{
        label: t("scope"),
        value: scope,
        options: SCOPES.map((value) => ({ value, label: t(value) })),
        // The callback receives a plain string. The cast holds because the options are built from
        // SCOPES alone.
        onChange: (value) => setScope(value as typeof scope),
      }}
      note={truncated ? t("truncated", { count: leads.length }) : undefined}
      query={query}
      made={{ path: `/erp/${space}/crm/leads`, read: read.queryKey }}
      columns={stages.map(({ id, name, count, total }) => {
        // The count and total come with the stage and are not added up from the cards, because the
        // list of leads may be truncated. A heading can therefore state more opportunities than
        // the column holds. The formatted amount is kept in a variable as it is both shown and
        // spoken.
        const amount = format(total.amount, total.currency);
        return {
          key: id,
          title: name,
          count,
          detail: amount,
          label: t("stage", { name, count, total: amount }),
          cards: leads.filter(({ stageId }) => stageId === id),
        };
      })}
      emptyColumn={t("emptyStage")}
      hint={t("columnsHint")}
      empty={{ icon: Handshake, title: t("emptyTitle"), body: t("empty") }}
    >
      {(lead) => <LeadCard space={space} lead={lead} />}
    </BoardScreen>
  );
}

/**
 * Typing in the search field renders Pipeline again at each keystroke. memo spares the cards as
 * long as space and the lead object stay the same, so a lead must not be copied on its way here.
 */
const LeadCard = memo(function LeadCard({ space, lead }: { space: string; lead: PipelineLead }) {
  const t = useTranslations("erp.crm.pipeline");
  const { format } = useMoneyFormat();
  const planned = usePlannedText();
  const { id, name, partnerName, expectedRevenue, probability, priority, activity } = lead;
  const revenue = format(expectedRevenue.amount, expectedRevenue.currency);
  // Used both in the pill and in the spoken label, so the two cannot differ.
  const chance = t("probability", { value: probability });
  // Undefined without a planned activity, which removes the date from the card and from the label.
  const due = activity ? planned(activity) : undefined;
  const dueColor = activity?.state === "overdue" ? colors.crimson : colors.inkSoft;
  // The whole card is one button, so its label gathers what the parts show. Priority is compared
  // with 0 because a bare 0 would be rendered as text, which React Native does not accept outside
  // a text element. The last row appears only when there are stars or a due date.
  return (
    <Pressable
      role="button"
      aria-label={say(name, partnerName, revenue, chance, priority > 0 && t("priority", { count: priority }), due)}
      onPress={() => openRecord(space, "lead", id)}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <T variant="smallStrong" numberOfLines={2}>
        {name}
      </T>
      {partnerName && (
        <T variant="caption" color={colors.mutedForeground} numberOfLines={1}>
          {partnerName}
        </T>
      )}
      <View style={styles.row}>
        <T variant="num" style={styles.first}>
          {revenue}
        </T>
        <StatusPill label={chance} size="sm" dot={false} />
      </View>
      {(priority > 0 || due) && (
        <View style={styles.row}>
          {priority > 0 && <Stars value={priority} />}
          {due && (
            <View style={styles.due}>
              <CalendarClock size={14} strokeWidth={ICON_STROKE} color={dueColor} aria-hidden />
              <T variant="captionStrong" color={dueColor}>
                {due}
              </T>
            </View>
          )}
        </View>
      )}
    </Pressable>
  );
});

/**
 * In a row, the automatic right margin of first takes up the free space and pushes the probability
 * pill to the far edge.
 */
const styles = StyleSheet.create({
  card: { ...surface, gap: 6, padding: spacing.md },
  pressed: { backgroundColor: colors.muted },
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: spacing.sm },
  first: { marginRight: "auto" },
  due: { flexDirection: "row", alignItems: "center", gap: 4 },
});
