import { ToastHost } from "@/ui/ToastHost";
import { PlainStack } from "./PlainStack";

/** A screen of the group opened directly has the tabs beneath it. */
export const aboveTabs = { anchor: "(tabs)" };

/** The stack of a group that the root stack guards, with its passing notices above. */
export function GroupStack() {
  return (
    <>
      <PlainStack />
      <ToastHost />
    </>
  );
}
