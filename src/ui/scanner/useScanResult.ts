import { useEffect, useRef, useState } from "react";
import { goBack } from "@/ui/Screen";
import { completeScan, holdScan, type ScanResult } from "./useScanner";

const SEEN = 450; // milliseconds that a code just read stays on the screen

/**
 * The first result closes the scanner; `finish` says whether it was the first. The caller gets it once the scanner has
 * left: it may open a page at once, and the scanner's own way back would close that page.
 */
export function useScanResult(request?: string) {
  const [result, setResult] = useState<ScanResult>();
  const isDone = useRef(false);
  useEffect(() => {
    const release = holdScan(request);
    return () => {
      if (request && result) completeScan(request, result);
      release();
    };
  }, [request, result]);
  useEffect(() => {
    if (!result) return;
    const timer = setTimeout(goBack, result.format === "manual" ? 0 : SEEN);
    return () => clearTimeout(timer);
  }, [result]);
  const finish = (found: ScanResult): boolean => {
    if (isDone.current) return false;
    isDone.current = true;
    setResult(found);
    return true;
  };
  return [result, finish] as const;
}
