import { type ErrorBoundaryProps, router } from "expo-router";
import { ErrorState } from "@/ui/ErrorState";
import { Screen } from "@/ui/Screen";

/** In place of a screen that failed while it was drawn: the rest of the app goes on. */
export const BrokenScreen = ({ error, retry }: ErrorBoundaryProps) => (
  <Screen back={router.canGoBack() || undefined}>
    <ErrorState error={error} onRetry={retry} />
  </Screen>
);
