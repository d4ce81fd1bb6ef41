import type { QueryKey } from "@tanstack/react-query";
import { useEffect } from "react";
import { decisions, subjectOf } from "./decisions";

/**
 * For a message that is typed on a screen, outside of any sheet or form, and leaves by `decidedWrite`: pressed again after
 * a lost answer it is the same one, however long it stood there. `isTyped`: its field holds a text or photos.
 */
export function useTypedMessage(about: QueryKey | undefined, isTyped: boolean): void {
  const subject = about && subjectOf(about);
  useEffect(() => (subject && isTyped ? decisions.typing(subject) : undefined), [subject, isTyped]);
}
