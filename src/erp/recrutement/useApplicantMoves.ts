import ArrowRight from "lucide-react-native/icons/arrow-right";
import Pencil from "lucide-react-native/icons/pencil";
import UserCheck from "lucide-react-native/icons/user-check";
import UserX from "lucide-react-native/icons/user-x";
import { useTranslations } from "use-intl";
import type { ApplicantStage, EmployeeCreated, RecruitmentApplicant } from "@/contract/recrutement";
import { type ErpRecord, openRecord, patch, type RecordAction, useVerbs } from "@/erp/framework";
import { useAsker } from "@/offline/useAsker";

type Ask = { refusal(): void; email(stage: ApplicantStage): void };

/** The stage after the present one; the first, where there is none. */
export function nextStage({ stages, stage }: RecruitmentApplicant): ApplicantStage | undefined {
  return stages[stages.findIndex(({ id }) => id === stage?.id) + 1];
}

/** What becomes of an applicant: another stage, also without a network; an employee; a refusal. */
export function useApplicantMoves(record: ErpRecord<RecruitmentApplicant>, ask: Ask) {
  const t = useTranslations("erp.recrutement");
  const { space, id, data: applicant, query, pending } = record;
  const verbs = useVerbs(record);
  const asker = useAsker();
  const { name = "", status = "", canEdit, canRefuse, canCreateEmployee } = applicant ?? {};
  const mayMove = !!canEdit && !pending && ["ongoing", "hired"].includes(status);
  const next = applicant && nextStage(applicant);
  const isMoving = verbs.running === "stage";

  const moveTo = ({ id: stageId, name: stage }: ApplicantStage) =>
    verbs.run({
      key: "stage",
      body: { stageId },
      queue: t("applicant.queueMove", { name, stage }),
      patch: [patch<RecruitmentApplicant>(record.key, (held) => ({ ...held, stage: { id: stageId, name: stage } }))],
      done: t("applicant.moved", { name, stage }),
      queued: t("applicant.movedQueued", { name, stage }),
    });
  /** A stage may write to the applicant, which nothing takes back: it asks first. */
  const choose = (stageId?: number) => {
    const stage = applicant?.stages.find((one) => one.id === stageId);
    if (!stage || stage.id === applicant?.stage?.id) return;
    return stage.sendsEmail ? ask.email(stage) : moveTo(stage);
  };
  const openEmployee = (employee?: number) => employee && openRecord(space, "employee", employee);
  /** The answer that names the employee was lost: the applicant names them too. */
  const findEmployee = () => {
    const asked = asker();
    void query.refetch().then(({ data }) => asked.isInFront() && openEmployee(data?.employee?.id));
  };

  const actions: RecordAction[] = [
    {
      ...verbs.action<EmployeeCreated>({
        key: "employee",
        record: false,
        done: ({ created }) => t(created ? "applicant.employeeCreated" : "applicant.employeeExists", { name }),
        saved: "",
        after: (answer) => (answer ? openEmployee(answer.employeeId) : findEmployee()),
      }),
      label: t("applicant.createEmployee"),
      icon: UserCheck,
      tone: "primary",
      hidden: !canCreateEmployee || pending,
      confirm: {
        title: t("applicant.employeeTitle", { name }),
        message: t("applicant.employeeMessage"),
        confirmLabel: t("applicant.createEmployee"),
      },
    },
    {
      key: "next",
      label: t("applicant.next", { stage: next?.name ?? "" }),
      icon: ArrowRight,
      tone: "primary",
      network: "queue",
      loading: isMoving,
      hidden: !mayMove || !next || canCreateEmployee,
      onPress: () => choose(next?.id),
    },
    {
      key: "edit",
      label: t("applicant.edit"),
      icon: Pencil,
      network: "queue",
      hidden: !canEdit || pending,
      onPress: () => openRecord(space, "applicant", id, "modifier"),
    },
    {
      key: "refuse",
      label: t("refuse.action"),
      icon: UserX,
      tone: "danger",
      network: "required",
      hidden: !canRefuse || pending,
      onPress: ask.refusal,
    },
  ];
  return { actions, moveTo, choose: mayMove ? choose : undefined, isMoving, verbs };
}
