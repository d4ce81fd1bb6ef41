import { useQuery } from "@tanstack/react-query";
import { journalKeys } from "@/contract/cacheKeys";
import type { PaymentJournal } from "@/contract/facturation";
import { useConnectivity } from "@/offline/connectivity";
import { queryClient } from "@/offline/queryClient";
import { pin } from "@/offline/queryStore/pinned";
import { erpRead } from "@/offline/reads";

type JournalChoice = {
  status: "list" | "kept" | "loading" | "unknown";
  journals: PaymentJournal[];
  fallback?: PaymentJournal; // chosen unless another is
};

/** The journals on offer. Without their list, it is the one of the last payment on this phone. */
export function journalChoice(
  list: PaymentJournal[] | undefined,
  last: PaymentJournal | undefined,
  online: boolean,
): JournalChoice {
  if (list) return { status: "list", journals: list, fallback: list.find(({ type }) => type === "cash") ?? list[0] };
  if (last) return { status: "kept", journals: [last], fallback: last };
  return { status: online ? "loading" : "unknown", journals: [] };
}

const FRESH = 600_000; // milliseconds

export function usePaymentJournals(space: string, when: boolean) {
  const { online } = useConnectivity();
  const key = ["facturation", "payment-journals"];
  const list = useQuery(
    erpRead<PaymentJournal[]>(space, key, "facturation/payment-journals", { when, fresh: FRESH, pinned: true }),
  );
  const last = queryClient.getQueryData<PaymentJournal>(journalKeys.last(space)); // only written here
  const choice = journalChoice(list.data, last, online);
  const remember = (id: number) => {
    const journal = choice.journals.find((one) => one.id === id);
    if (journal) pin(queryClient, journalKeys.last(space), journal, Date.now());
  };
  return { ...choice, remember };
}
