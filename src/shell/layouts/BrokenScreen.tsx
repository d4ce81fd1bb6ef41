import { type ErrorBoundaryProps, router } from "expo-router";
import { useState } from "react";
import { readAgain } from "@/offline/reads";
import { ErrorState } from "@/ui/ErrorState";
import { Screen } from "@/ui/Screen";
import { SkeletonList } from "@/ui/SkeletonList";

/** In place of a screen that failed while it was drawn: the rest of the app goes on. */
export function BrokenScreen({ error, retry }: ErrorBoundaryProps) {
  const [isReading, setReading] = useState(false);
  const drawAgain = async () => {
    setReading(true);
    await readAgain(); // the same answer would break the screen again
    setReading(false);
    void retry();
  };
  return (
    <Screen back={router.canGoBack() || undefined}>
      {isReading ? <SkeletonList /> : <ErrorState error={error} onRetry={drawAgain} />}
    </Screen>
  );
}
