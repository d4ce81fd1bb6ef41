import { useIsFocused } from "expo-router/react-navigation";
import { useEffect } from "react";
import { observable } from "@/core/observable";
import { steadyNow } from "@/core/steadyNow";

export type ToastTone = "neutral" | "success" | "danger";
export type ToastOptions = {
  message: string;
  tone?: ToastTone;
  action?: { label: string; onPress: () => void };
  duration?: number; // milliseconds
  about?: string; // a newer message about the same thing takes this one's place
  isLate?: boolean; // its screen was left: it waits for what the one in front has to say
  stays?: boolean; // until it is closed, between all that comes and goes
};
export type QueuedToast = ToastOptions & {
  id: number;
  until?: number; // set when it is first shown: a sheet that closes over it doesn't start it anew
};

export const toastQueue = observable<{ toasts: QueuedToast[] }>({ toasts: [] });
let lastId = 0;

const READING = 3500; // milliseconds
const DAY = 86_400_000;

const durationOf = ({ duration, tone, action, stays }: ToastOptions): number =>
  duration ?? (stays ? DAY : tone === "danger" ? 8000 : action ? 6000 : READING);

/** Milliseconds. The first call, when it is shown, sets its end. */
export function timeLeft(shown: QueuedToast): number {
  shown.until ??= steadyNow() + durationOf(shown);
  return Math.max(0, shown.until - steadyNow());
}

/** A failure, or what concerns a screen that was left, makes way: it would hide what became of the latest press. */
const yields = ({ tone, isLate }: ToastOptions) => tone === "danger" || !!isLate;
/** What made way is shown again, in full, unless it had stood there long enough. */
const isRead = (one: QueuedToast) =>
  !one.stays && one.until !== undefined && durationOf(one) - timeLeft(one) >= READING;

/** One message at a time, each for its full time, whichever screen is open. */
export const toast = {
  show(options: ToastOptions): void {
    toast.open(options);
  },
  /** The same; the id serves to dismiss it. */
  open(options: ToastOptions): number {
    const id = ++lastId;
    const others = toastQueue.get().toasts.filter(({ about }) => !about || about !== options.about);
    const first = others.findIndex(options.isLate ? ({ stays }) => stays : yields);
    const ahead = first < 0 ? others : others.slice(0, first);
    const behind = others.slice(ahead.length).filter((one) => !isRead(one));
    toastQueue.set({ toasts: [...ahead, { ...options, id }, ...behind.map((one) => ({ ...one, until: undefined }))] });
    return id;
  },
  /** It went well now, without a word: what was told about it before is over. */
  clear(about: string): void {
    for (const one of toastQueue.get().toasts) if (one.about === about) toast.dismiss(one.id);
  },
  dismiss(id = toastQueue.get().toasts[0]?.id): void {
    const { toasts } = toastQueue.get();
    const left = toasts.filter((one) => one.id !== id);
    if (left.length < toasts.length) toastQueue.set({ toasts: left });
  },
};
export const useToast = () => toast;

const offsets = new Map<number, number>();
let lastOffset = 0;
const newOffset = () => ++lastOffset;
export const toastOffset = observable<{ highest: number | null }>({ highest: null });
const tellHighest = () => toastOffset.set({ highest: offsets.size ? Math.max(...offsets.values()) : null });

/** Keeps toasts above something at the bottom of this screen, while it is focused. */
export function useToastOffset(offset: number | null): void {
  const isFocused = useIsFocused();
  useEffect(() => {
    if (offset === null || !isFocused) return;
    const id = newOffset();
    offsets.set(id, offset);
    tellHighest();
    return () => {
      offsets.delete(id);
      tellHighest();
    };
  }, [offset, isFocused]);
}
