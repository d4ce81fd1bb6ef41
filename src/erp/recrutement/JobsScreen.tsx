import { useQuery } from "@tanstack/react-query";
import Briefcase from "lucide-react-native/icons/briefcase";
import UserPlus from "lucide-react-native/icons/user-plus";
import { useTranslations } from "use-intl";
import type { RecruitmentJob } from "@/contract/recrutement";
import { ListFallback, openScreen, RowList, useCompanyName, useSpace } from "@/erp/framework";
import { CountBadge } from "@/ui/CountBadge";
import { ListRow } from "@/ui/ListRow";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { dots, say } from "@/ui/say";
import { jobList } from "./data";

const sum = (jobs: RecruitmentJob[], of: "openings" | "applications") =>
  jobs.reduce((total, job) => total + job[of], 0);

/** Positions are made on a computer; here their applicants are followed. */
export function JobsScreen() {
  const t = useTranslations("erp.recrutement");
  const space = useSpace();
  const company = useCompanyName(space);
  const query = useQuery(jobList(space));
  const jobs = query.data;
  return (
    <Screen back scroll={false}>
      <RowList
        list={{ items: jobs ?? [], refresh: query.refetch }}
        fallback={
          <ListFallback query={query} empty={{ icon: UserPlus, title: t("jobs.emptyTitle"), body: t("jobs.empty") }} />
        }
        header={
          <>
            <ScreenTitle
              title={t("title")}
              eyebrow={company}
              lead={jobs && t("jobs.lead", { apps: sum(jobs, "applications"), open: sum(jobs, "openings") })}
            />
            <OfflineBanner />
          </>
        }
      >
        {(job) => <JobRow job={job} onPress={() => openScreen(`/erp/${space}/recrutement/poste/${job.id}`)} />}
      </RowList>
    </Screen>
  );
}

function JobRow({ job, onPress }: { job: RecruitmentJob; onPress(): void }) {
  const t = useTranslations("erp.recrutement.jobs");
  const { name, department, openings, applications, newApplications, published } = job;
  const detail = dots(department?.name, t("openings", { count: openings }));
  const received = t("applications", { count: applications });
  const isNew = newApplications > 0;
  return (
    <ListRow
      icon={Briefcase}
      iconTone={applications > 0 ? "brand" : "neutral"}
      title={name}
      titleLines={2}
      subtitle={`${detail}\n${received}`}
      subtitleLines={0}
      pill={published ? t("published") : undefined}
      pillTone="info"
      trailing={<CountBadge count={newApplications} tone="info" />}
      chevron
      accessibilityLabel={say(
        name,
        detail,
        received,
        isNew && t("new", { count: newApplications }),
        published && t("published"),
      )}
      onPress={onPress}
    />
  );
}
