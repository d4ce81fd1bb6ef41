import { useQuery } from "@tanstack/react-query";
import { useTranslations } from "use-intl";
import { useSpace } from "@/erp/framework";
import { ApplicantBoard } from "./ApplicantBoard";
import { applicantBoard, applicantsOn } from "./data";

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
      lead={query.data && t("lead", { count: applicantsOn(query.data) })}
      create={`/erp/${space}/recrutement/candidat/nouveau`}
      showJob
    />
  );
}
