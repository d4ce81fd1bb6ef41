import { router } from "expo-router";
import { newId } from "@/offline/connectivity";
import { isSecondTap } from "@/ui/secondTap";

export const SCAN_FORMATS = ["ean13", "ean8", "upc_a", "upc_e", "code128", "code39", "qr"] as const;
export type ScanFormat = (typeof SCAN_FORMATS)[number];

export type ScanOptions = {
  title?: string;
  hint?: string;
  formats?: readonly ScanFormat[]; // all of them
  manual?: boolean; // false: the code can't be typed
};
/** `format`: as the camera names it, or "manual". */
export type ScanResult = { code: string; format: string };

type ScanRequest = { id: string; options: ScanOptions; settle: (result: ScanResult | null) => void };

let pending: ScanRequest | undefined;
const holds = new Map<string, number>();

function settle(id: string, result: ScanResult | null): void {
  if (pending?.id !== id) return;
  const { settle: answer } = pending;
  pending = undefined;
  answer(result);
}

export const completeScan = (id: string, result: ScanResult): void => settle(id, result);
export const cancelScan = (id: string): void => settle(id, null);
export const scanRequest = (id?: string): ScanOptions => (pending && pending.id === id ? pending.options : {});

/** Opens the scanner: the code that it reads, or null when it is closed without one or another scan begins. */
export function openScanner(options: ScanOptions = {}): Promise<ScanResult | null> {
  if (isSecondTap()) return Promise.resolve(null);
  if (pending) cancelScan(pending.id);
  return new Promise((answer) => {
    pending = { id: newId(), options, settle: answer };
    // not pushed: after a double tap, the scanner that is opening serves the second scan
    router.navigate({ pathname: "/scanner", params: { request: pending.id } });
  });
}

/** While somebody holds a request it stays open. Returns the release. */
export function holdScan(id?: string): () => void {
  if (!id) return () => {};
  holds.set(id, (holds.get(id) ?? 0) + 1);
  return () => {
    const left = (holds.get(id) ?? 1) - 1;
    if (left > 0) return void holds.set(id, left);
    holds.delete(id);
    // A screen that is drawn anew lets go and holds again at once.
    setTimeout(() => holds.has(id) || cancelScan(id), 0);
  };
}

const scanner = { scan: openScanner };
export const useScanner = () => scanner;
