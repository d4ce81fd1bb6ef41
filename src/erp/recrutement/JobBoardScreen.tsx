import { useQuery } from "@tanstack/react-query";
import { useTranslations } from "use-intl";
import { useRouteId, useSpace } from "@/erp/framework";
import { ApplicantBoard } from "./ApplicantBoard";
import { applicantBoard, applicantsOn } from "./data";

/** Those who apply for one job. */
export function JobBoardScreen() {
  const t = useTranslations("erp.recrutement.board");
  const space = useSpace();
  const id = useRouteId();
  const query = useQuery(applicantBoard(space, id));
  const board = query.data;
  const job = board?.job;
  return (
    <ApplicantBoard
      space={space}
      query={query}
      job={id}
      title={job?.name ?? t("title")}
      lead={job ? t("lead", { count: applicantsOn(board), open: job.openings }) : undefined}
      create={`/erp/${space}/recrutement/candidat/nouveau?job=${id}`}
    />
  );
}
