import { type ToastTone, toast } from "@/ui/toast";

/** Taps and scans come fast: one message of the till takes the place of the one before. */
export const tellTill = (message: string, tone: ToastTone = "danger"): number =>
  toast.open({ message, tone, about: "till" });
