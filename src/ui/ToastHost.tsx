import { useEffect, useId } from "react";
import { observable } from "@/core/observable";
import { useLater } from "./Later";
import { ToastView } from "./ToastView";

/** An open sheet lies above every screen and brings a host of its own: the one that came last shows the queue. */
const hosts = observable<{ ids: string[] }>({ ids: [] });

/** Shows the head of the queue. `above`: what to stay clear of, in place of the screen's own bars. */
export function ToastHost({ above }: { above?: number }) {
  const id = useId();
  const isLast = hosts.useValue(({ ids }) => ids.at(-1) === id);
  useEffect(() => {
    hosts.set({ ids: [...hosts.get().ids, id] });
    return () => hosts.set({ ids: hosts.get().ids.filter((one) => one !== id) });
  }, [id]);
  // A sheet's host doesn't wait: it would miss a keyboard that rose meanwhile, and its toasts would lie behind it.
  const isDue = useLater() || above !== undefined;
  return isDue && <ToastView above={above} isOnTop={isLast} />;
}
