import { render, screen } from "@testing-library/react-native";
import type { AppRequest } from "@/contract/requests";
import { withTexts } from "@/ui/testing/withTexts";
import { AppRequestRow } from "./AppRequestRow";

test("a refused request for an app that this build doesn't know, without a reason", () => {
  const request = { apps: ["stock", "flotte"], status: "rejected", note: null, createdAt: "2026-12-24T09:00:00Z" };
  render(<AppRequestRow request={request as unknown as AppRequest} />, { wrapper: withTexts() });
  expect(screen.getByText("Stock, flotte")).toBeTruthy();
  expect(screen.queryByText(/^Motif/)).toBeNull();
});
