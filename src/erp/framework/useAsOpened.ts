import { useState } from "react";

/** What a sheet is about, as it was when it opened: nothing that is read meanwhile changes it under the finger. */
export function useAsOpened<T>(isOpen: boolean, value: T): T {
  const [held, setHeld] = useState({ isOpen, value });
  if (held.isOpen !== isOpen) setHeld({ isOpen, value: isOpen ? value : held.value });
  return held.value;
}
