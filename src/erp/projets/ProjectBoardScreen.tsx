import { useQuery } from "@tanstack/react-query";
import FolderKanban from "lucide-react-native/icons/folder-kanban";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { Named } from "@/contract/fields";
import type { StageColumn, TaskSummary } from "@/contract/projets";
import { BoardScreen, openScreen, type SheetState, useRouteId, useSheet, useSpace } from "@/erp/framework";
import { useCreateAction } from "@/shell/create/useCreateAction";
import { ChoiceSheet } from "@/ui/ChoiceSheet";
import { dots } from "@/ui/say";
import { boardKey, projectBoard } from "./data";
import { TaskCard } from "./TaskCard";
import { useSetStage } from "./useSetStage";

/** One project: a column for each stage. A long press moves a card. */
export function ProjectBoardScreen() {
  const t = useTranslations("erp.projets");
  const space = useSpace();
  const project = useRouteId("project");
  const query = useQuery(projectBoard(space, project));
  const moving = useSheet<TaskSummary>();
  const board = query.data;
  const unstaged = board?.unstaged ?? [];
  const loose: StageColumn = {
    id: 0,
    name: t("board.unstaged"),
    folded: false,
    total: unstaged.length,
    tasks: unstaged,
  };
  const columns = [...(unstaged.length ? [loose] : []), ...(board?.columns ?? [])];
  const [inFront, setInFront] = useState(0); // its place: a column without a stage goes with its last card
  const stage = columns[Math.min(inFront, columns.length - 1)]?.id;
  const create = () => openScreen(`/erp/${space}/projets/${project}/nouvelle${stage ? `?etape=${stage}` : ""}`);
  useCreateAction(board ? { label: t("board.newTask"), onPress: create } : null);
  const { name = "", manager, openTasks = 0, lateTasks = 0 } = board?.project ?? {};
  return (
    <>
      <BoardScreen
        title={name || t("board.label")}
        titleSize="md"
        lead={
          board &&
          dots(manager, t("list.open", { count: openTasks }), lateTasks > 0 && t("list.late", { count: lateTasks }))
        }
        query={query}
        made={{ path: `/erp/${space}/projets/projects/${project}/tasks`, read: boardKey(space, project) }}
        jump={t("board.stagesLabel")}
        onColumn={(key) => setInFront(columns.findIndex(({ id }) => id === key))}
        columns={columns.map((column) => {
          const more = column.total - column.tasks.length;
          return {
            key: column.id,
            title: column.name,
            count: column.total,
            detail: column.folded ? t("board.folded") : undefined,
            label: t("board.columnLabel", { name: column.name, count: column.total }),
            note: more > 0 ? t("board.more", { count: more }) : undefined,
            cards: column.tasks,
          };
        })}
        emptyColumn={t("board.emptyColumn")}
        hint={t("board.stagesLabel")}
        empty={{ icon: FolderKanban, title: t("board.noStages"), body: t("board.noStagesBody") }}
      >
        {(task) => <TaskCard space={space} task={task} onMove={() => moving.open(task)} />}
      </BoardScreen>
      {moving.subject && (
        <StageSheet
          space={space}
          project={project}
          task={moving.subject}
          sheet={moving}
          stages={board?.columns ?? []}
        />
      )}
    </>
  );
}

type StageSheetProps = {
  space: string;
  project: number;
  task: TaskSummary;
  sheet: SheetState;
  stages: (Named & { folded?: boolean })[];
};

function StageSheet({ space, project, task, sheet, stages }: StageSheetProps) {
  const t = useTranslations("erp.projets.stage");
  const { setStage } = useSetStage(space, project, task);
  return (
    <ChoiceSheet
      visible={sheet.visible}
      onClose={sheet.onClose}
      title={t("title")}
      description={task.name}
      rows={stages.map((stage, index) => ({
        key: stage.id,
        place: index + 1,
        title: stage.name,
        subtitle: stage.folded ? t("folded") : undefined,
        selected: stage.id === task.stageId,
        onPress: () => void (stage.id !== task.stageId && setStage(stage)),
      }))}
    />
  );
}
