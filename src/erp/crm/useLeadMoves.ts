/*
 * Works out which moves an opportunity allows and how each is carried out. The actions depend on
 * its state, on the user's rights and on whether a change is pending. Moving to a stage updates
 * the cached record and can wait in the queue. The detail screen uses the same functions for its
 * stage bar, so both routes behave alike.
 */
import FilePlus2 from "lucide-react-native/icons/file-plus-corner";
import Pencil from "lucide-react-native/icons/pencil";
import RotateCcw from "lucide-react-native/icons/rotate-ccw";
import ThumbsDown from "lucide-react-native/icons/thumbs-down";
import Trophy from "lucide-react-native/icons/trophy";
import { useTranslations } from "use-intl";
import type { CrmLead, CrmStep } from "@/contract/crm";
import {
  type ErpRecord,
  openRecord,
  openScreen,
  patch,
  type RecordAction,
  useErpContext,
  useRights,
  useVerbs,
} from "@/erp/framework";

/** How an opportunity moves: from stage to stage, also without a network; to won, to lost, and back. */
export function useLeadMoves(record: ErpRecord<CrmLead>, lose: () => void) {
  const t = useTranslations("erp.crm.lead");
  const { space, id, data: lead, pending } = record;
  const verbs = useVerbs(record);
  const rights = useRights(space, "crm").data;
  const sales = useRights(space, "ventes").data;
  const apps = useErpContext(space).data?.apps;
  const { name = "", state, partner } = lead ?? {};
  const mayEdit = !!rights?.write && !pending;
  // Copied before sorting, because sort works in place and the stages belong to the cached record.
  const stages = [...(lead?.stages ?? [])].sort((a, b) => a.sequence - b.sequence);
  // The stage a won opportunity returns to. With sequences 1, 2 and a won 3 it is the second; it
  // is undefined if there are only won stages or none.
  const lastOpen = stages.filter(({ isWon }) => !isWon).at(-1);

  // The patch sets stageId, stage and state together so that the bar and the pills agree at once.
  // The state becomes open because this also brings back a won opportunity; the callers pass only
  // stages that are not won.
  const moveTo = (stage: CrmStep) =>
    verbs.run({
      key: "stage",
      body: { stageId: stage.id },
      queue: t("queueMove", { name, stage: stage.name }),
      patch: [patch<CrmLead>(record.key, (held) => ({ ...held, stageId: stage.id, stage, state: "open" }))],
      done: t("moved", { stage: stage.name }),
      queued: t("movedQueued", { stage: stage.name }),
    });
  // Shared by the action and by win, so the stage bar's confirmation and the menu run the same
  // verb.
  const won = { key: "won", done: t("wonDone") };
  const edit = () => openRecord(space, "lead", id, "modifier");
  // Carries the opportunity into the new quotation: lead 7 with customer 4 gives
  // ?lead=7&partner=4.
  const query = partner ? `?lead=${id}&partner=${partner.id}` : `?lead=${id}`;
  const quote = () => openScreen(`/erp/${space}/ventes/nouveau${query}`);
  // Without a customer's record nothing could be saved of what is typed there.
  const askCustomer = { title: t("quoteTitle"), message: t("quoteBody"), confirmLabel: t("chooseCustomer") };
  // Without a customer, a user who may edit is sent to the form to choose one. Restoring has two
  // ways: a lost opportunity uses the restore verb, while for a won one the later onPress replaces
  // the verb's and moves it to the last open stage. The order of those spreads therefore matters.
  const actions: RecordAction[] = [
    {
      key: "quote",
      label: t("newQuotation"),
      icon: FilePlus2,
      tone: "primary",
      hidden: state === "lost" || !apps?.includes("ventes") || !sales?.create,
      ...(partner || !mayEdit ? { onPress: quote } : { confirm: askCustomer, onPress: edit }),
    },
    {
      key: "edit",
      label: t("edit"),
      icon: Pencil,
      hidden: !mayEdit,
      onPress: edit,
    },
    {
      ...verbs.action(won),
      label: t("markWon"),
      icon: Trophy,
      tone: "primary",
      confirm: { title: t("wonTitle"), message: t("wonBody", { name }), confirmLabel: t("markWon") },
      hidden: !mayEdit || state !== "open",
    },
    {
      ...verbs.action({ key: "restore", done: t("restored") }),
      ...(state === "won" && { onPress: () => lastOpen && moveTo(lastOpen) }),
      label: t("restore"),
      icon: RotateCcw,
      hidden: !mayEdit || state === "open" || (state === "won" && !lastOpen),
    },
    {
      key: "lost",
      label: t("markLost"),
      icon: ThumbsDown,
      tone: "danger",
      network: "required",
      hidden: !mayEdit || state !== "open",
      onPress: lose,
    },
  ];
  // Without a lead there are no actions, since they would be judged on an undefined state.
  // isMoving covers the two verbs that the stage bar can start, so other verbs do not disable it.
  return {
    actions: lead ? actions : [],
    stages,
    moveTo,
    win: () => verbs.run(won),
    verbs,
    isMoving: ["stage", "won"].includes(verbs.running ?? ""),
  };
}
