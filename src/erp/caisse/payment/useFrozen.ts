import { useState } from "react";

/** The value as it was when `isFrozen` began: a sale empties its cart just before the ticket takes the form's place. */
export function useFrozen<Value extends object | number>(now: Value, isFrozen: boolean): Value {
  const [frozen, setFrozen] = useState(now);
  if (!isFrozen && frozen !== now) setFrozen(now);
  return isFrozen ? frozen : now;
}
