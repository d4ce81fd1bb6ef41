import { useTranslations } from "use-intl";
import type { Named } from "@/contract/fields";
import type { ProjectBoard, TaskRecord } from "@/contract/projets";
import { patch, placeOf, useVerbs } from "@/erp/framework";
import { boardKey, moveCard } from "./data";

type Moved = { id: number; name: string };

/** Moves a task to another stage: the board and the task show it at once, also without a network. */
export function useSetStage(space: string, project: number, task: Moved) {
  const t = useTranslations("erp.projets.stage");
  const place = placeOf(space, "task", task.id);
  const verbs = useVerbs(place);
  const setStage = (stage: Named) =>
    verbs.run({
      key: "stage",
      method: "PATCH",
      body: { stageId: stage.id },
      queue: t("queueLabel", { name: task.name, stage: stage.name }),
      patch: [
        patch<ProjectBoard>(boardKey(space, project), (board) => moveCard(board, task.id, stage.id)),
        patch<TaskRecord>(place.key, (held) => ({ ...held, stageId: stage.id, stageName: stage.name })),
      ],
      done: t("moved", { stage: stage.name }),
      queued: t("queued", { stage: stage.name }),
    });
  return { setStage, isMoving: verbs.running === "stage" };
}
