import { type UseQueryResult, useQuery } from "@tanstack/react-query";
import type { Href } from "expo-router";
import UserPlus from "lucide-react-native/icons/user-plus";
import { useTranslations } from "use-intl";
import type { RecruitmentBoard } from "@/contract/recrutement";
import { BoardScreen as Columns, openScreen, useRouteId, useSpace } from "@/erp/framework";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { ApplicantCard } from "./ApplicantCard";
import { applicantBoard } from "./data";

/** Those who apply for one job. */
export function BoardScreen() {
  const t = useTranslations("erp.recrutement.board");
  const space = useSpace();
  const id = useRouteId();
  const query = useQuery(applicantBoard(space, id));
  const job = query.data?.job;
  return (
    <ApplicantBoard
      space={space}
      query={query}
      title={job?.name ?? t("title")}
      lead={job ? t("lead", { count: countOf(query.data), open: job.openings }) : undefined}
      create={`/erp/${space}/recrutement/candidat/nouveau?job=${id}`}
    />
  );
}

/** Those who apply for any job, or for none in particular. */
export function ApplicationsScreen() {
  const t = useTranslations("erp.recrutement.all");
  const space = useSpace();
  const query = useQuery(applicantBoard(space));
  return (
    <ApplicantBoard
      space={space}
      query={query}
      title={t("title")}
      lead={query.data && t("lead", { count: countOf(query.data) })}
      create={`/erp/${space}/recrutement/candidat/nouveau`}
      showJob
    />
  );
}

const countOf = (board?: RecruitmentBoard) => (board?.columns ?? []).reduce((total, { count }) => total + count, 0);

type ApplicantBoardProps = {
  space: string;
  query: UseQueryResult<RecruitmentBoard>;
  title: string;
  lead?: string;
  create: Href; // the form of a new one
  showJob?: boolean;
};

function ApplicantBoard({ space, query, title, lead, create, showJob = false }: ApplicantBoardProps) {
  const t = useTranslations("erp.recrutement");
  const board = query.data;
  useCreateAction(board?.canCreate ? { label: t("board.new"), onPress: () => openScreen(create) } : null);
  return (
    <Columns
      title={title}
      eyebrow={t("title")}
      lead={lead}
      query={query}
      jump={t("board.stages")}
      hint={t("board.stages")}
      columns={(board?.columns ?? []).map(({ id, name, count, hired, applicants }) => {
        const more = count - applicants.length;
        return {
          key: id,
          title: name,
          count,
          detail: hired ? t("board.hired") : undefined,
          label: t("board.columnA11y", { stage: name, count }),
          note: more > 0 ? t("board.more", { count: more }) : undefined,
          cards: applicants,
        };
      })}
      emptyColumn={t("board.emptyColumn")}
      empty={{ icon: UserPlus, title: t("board.noStages"), body: t("board.noStagesBody") }}
    >
      {(applicant) => <ApplicantCard space={space} applicant={applicant} showJob={showJob} />}
    </Columns>
  );
}
