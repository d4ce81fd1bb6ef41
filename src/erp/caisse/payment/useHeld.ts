import { useState } from "react";

/** The value as it was when `isHeld` began: a sale empties its cart just before the ticket takes the form's place. */
export function useHeld<Value extends object | number>(now: Value, isHeld: boolean): Value {
  const [held, setHeld] = useState(now);
  if (!isHeld && held !== now) setHeld(now);
  return isHeld ? held : now;
}
