import { useState } from "react";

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
