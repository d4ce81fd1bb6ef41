import { IsRestoringProvider, type UseQueryResult } from "@tanstack/react-query";
import { renderRouter, screen } from "expo-router/testing-library";
import Building2 from "lucide-react-native/icons/building-2";
import { withTexts } from "@/ui/testing/withTexts";
import { MissingSpace } from "./MissingSpace";

test.each([
  ["not yet, while the phone's copy is fetched", true],
  ["once there is none", false],
])("a space is called missing: %s", (_, isRestoring) => {
  const query = { fetchStatus: "idle", isFetchedAfterMount: false } as UseQueryResult<unknown>;
  const space = () => (
    <IsRestoringProvider value={isRestoring}>
      <MissingSpace query={query} title="Espace introuvable" empty={{ icon: Building2, title: "Pas chez vous" }} />
    </IsRestoringProvider>
  );
  renderRouter({ index: space }, { wrapper: withTexts() });
  expect(screen.queryAllByText("Espace introuvable").length > 0).toBe(!isRestoring);
});
