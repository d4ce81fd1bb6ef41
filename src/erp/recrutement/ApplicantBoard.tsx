import type { UseQueryResult } from "@tanstack/react-query";
import type { Href } from "expo-router";
import UserPlus from "lucide-react-native/icons/user-plus";
import { useTranslations } from "use-intl";
import type { RecruitmentBoard } from "@/contract/recrutement";
import { BoardScreen, openScreen, StateScreen } from "@/erp/framework";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { stateOf } from "@/ui/stateOf";
import { colors } from "@/ui/theme";
import { ApplicantCard } from "./ApplicantCard";
import { applicantBoard } from "./data";

type ApplicantBoardProps = {
  space: string;
  query: UseQueryResult<RecruitmentBoard>;
  job?: number; // none: all of them
  title: string;
  lead?: string;
  create: Href; // the form of a new one
  showJob?: boolean;
};

/** A column for each stage. Applicants are moved on their own screens. */
export function ApplicantBoard({ space, query, job, title, lead, create, showJob = false }: ApplicantBoardProps) {
  const t = useTranslations("erp.recrutement");
  const board = query.data;
  useCreateAction(board?.canCreate ? { label: t("board.new"), onPress: () => openScreen(create) } : null);
  if (stateOf(query) === "missing") return <StateScreen query={query} title={title} eyebrow={t("title")} />;
  return (
    <BoardScreen
      title={title}
      titleSize="md"
      eyebrow={t("title")}
      lead={lead}
      query={query}
      made={{
        path: `/erp/${space}/recrutement/applicants`,
        read: applicantBoard(space, job).queryKey,
        holds: ({ body }) => !job || (body as { jobId?: number }).jobId === job,
      }}
      jump={t("board.stages")}
      hint={t("board.stages")}
      columns={(board?.columns ?? []).map(({ id, name, count, hired, applicants }) => {
        const more = count - applicants.length;
        return {
          key: id,
          title: name,
          count,
          detail: hired ? t("board.hired") : undefined,
          detailColor: colors.success,
          label: t("board.columnA11y", { stage: name, count }),
          note: more > 0 ? t("board.more", { count: more }) : undefined,
          cards: applicants,
        };
      })}
      emptyColumn={t("board.emptyColumn")}
      empty={{ icon: UserPlus, title: t("board.noStages"), body: t("board.noStagesBody") }}
    >
      {(applicant) => <ApplicantCard space={space} applicant={applicant} showJob={showJob} />}
    </BoardScreen>
  );
}
