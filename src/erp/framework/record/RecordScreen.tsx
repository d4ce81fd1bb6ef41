import type { ReactNode } from "react";
import type { ChatterKind } from "@/contract/chatter";
import { Chatter, type ChatterSections } from "@/erp/framework/chatter/Chatter";
import { leaveScreen } from "@/erp/framework/open";
import { PendingWriteNote } from "@/erp/framework/writes/PendingWriteNote";
import { refreshed, usePullRefresh } from "@/offline/reads";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { Screen } from "@/ui/Screen";
import { ActionBar } from "./ActionBar";
import { hasRecordActions, type RecordAction } from "./recordActions";
import type { RecordState } from "./records";

type RecordScreenProps = {
  record: RecordState<unknown>;
  title?: string;
  eyebrow?: string;
  label?: string;
  actions?: RecordAction[];
  head?: ReactNode; // over the pending-write note: status bar, identity
  waiting?: string; // the pending-write note; "": none
  needsNetworkLabel?: string; // under actions that a missing network holds back
  chatter?: number | false; // its id, where it isn't the record's; false: none
  chatterSections?: ChatterSections; // all of them
  children: ReactNode;
};

/** A record as the phone has it: its state, its content, its chatter, and what can be done with it. */
export function RecordScreen(props: RecordScreenProps) {
  const { record, title, eyebrow, label, actions = [], head, waiting, needsNetworkLabel } = props;
  const { chatter, chatterSections, children } = props;
  const { refreshing, onRefresh } = usePullRefresh(() =>
    Promise.all([record.query.refetch(), refreshed(...chatterOf(record))]),
  );
  return (
    <Screen
      back={() => leaveScreen(record.list)}
      title={title}
      eyebrow={eyebrow}
      label={label}
      refreshing={refreshing}
      onRefresh={onRefresh}
      footer={hasRecordActions(actions) && <ActionBar actions={actions} needsNetworkLabel={needsNetworkLabel} />}
    >
      <OfflineBanner />
      {head}
      {record.pending && waiting !== "" && <PendingWriteNote label={waiting} isSent={record.isSent} />}
      {children}
      {chatter !== false && <RecordChatter record={record} id={chatter} sections={chatterSections} />}
    </Screen>
  );
}

/** Which chatter a record has stands among what its writes refresh. */
type RecordChatterProps = { record: RecordState<unknown>; id?: number; sections?: ChatterSections };
function RecordChatter({ record, id, sections }: RecordChatterProps) {
  const [key] = chatterOf(record);
  if (!key) return null;
  const [, space, , kind, own] = key as [string, string, string, ChatterKind, number];
  return <Chatter space={space} kind={kind} id={id ?? own} sections={sections} />;
}

const chatterOf = ({ refresh }: RecordState<unknown>) => refresh.filter((key) => key[2] === "chatter");
