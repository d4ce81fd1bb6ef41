import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { useFormatter } from "use-intl";
import type { AppRights, ErpContext } from "@/contract/fields";
import { erpRead, type ReadOptions } from "@/offline/reads";

const CONTEXT_FRESH = 300_000; // milliseconds

/** What the space has, and what its ERP knows of the person. `options.when`: not asked while false. */
export const useErpContext = (space: string, options: ReadOptions<ErpContext> = {}) =>
  useQuery(erpRead<ErpContext>(space, ["context"], "context", { fresh: CONTEXT_FRESH, ...options }));

export const useCompanyName = (space: string): string | undefined => useErpContext(space).data?.company.name;

/** What the person may do in one app. */
export const useRights = (space: string, app: string, options: ReadOptions<AppRights> = {}) =>
  useQuery(erpRead<AppRights>(space, [app, "rights"], `${app}/rights`, { fresh: CONTEXT_FRESH, ...options }));

/** Numbers of pieces, hours and the like: no more digits than there are. */
export function useQuantity() {
  const format = useFormatter();
  return (value: number, digits = 2): string =>
    format.number(value, { maximumFractionDigits: digits }).replace(/[\u2009\u202f]/g, "\u00a0");
}

type SheetOf<Subject> = {
  visible: boolean;
  onClose(): void;
  subject?: Subject;
  opening: number; // which one this is: as a key, it lets each begin afresh
  open(subject: Subject): void;
};

/** A sheet's visibility and what it is about, which stays while it slides away. */
export function useSheet<Subject = void>(): SheetOf<Subject> {
  const [subject, setSubject] = useState<Subject>();
  const [visible, setVisible] = useState(false);
  const [opening, setOpening] = useState(0);
  return {
    visible,
    subject,
    opening,
    onClose: () => setVisible(false),
    open(next) {
      setSubject(next);
      setVisible(true);
      setOpening((count) => count + 1);
    },
  };
}
export type SheetState<Subject = unknown> = Pick<SheetOf<Subject>, "visible" | "onClose" | "subject"> & {
  opening?: number;
};
