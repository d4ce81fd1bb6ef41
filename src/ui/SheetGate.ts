import { createContext } from "react";

/** False while nothing may rise above what is shown, as with the lock's cover: a sheet then waits. */
export const SheetGate = createContext(true);
