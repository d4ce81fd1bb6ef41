import type { CaisseSession } from "@/contract/caisse";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { withCash } from "./offline/drawer";
import { offlineSalesOf } from "./offline/offlineSale";

/** An open session as its drawer is: the space doesn't know yet of the sales that wait on this phone. */
export function useDrawer<Session extends Pick<CaisseSession, "id" | "state" | "expectedCash">>(
  space: string,
  session: Session,
) {
  const { items, failed } = useOutbox();
  const isOver = session.state === "closed"; // its drawer was compared with what the space knew
  const waiting = isOver ? [] : offlineSalesOf({ pending: items, failed }, space, session.id);
  return { session: withCash(session, waiting), waiting };
}
