import { render, screen } from "@testing-library/react-native";
import type { AdminSpace, SpaceAppRequest } from "@/contract/admin";
import { withTexts } from "@/ui/testing/withTexts";
import { AppRequestSlip } from "./AppRequestSlip";

const at = "2026-03-02T09:00:00Z";
const space = {
  companyName: "Cabinet Mbuyi",
  subdomain: "cabinet-mbuyi",
  solution: "services",
  apps: ["crm", "facturation", "projets"],
} as AdminSpace;
const asked = { reference: "DM-1", status: "pending", apps: ["depenses"], createdAt: at, updatedAt: at };

const now = (amount: string) => `Abonnement actuel, ${amount}`;
const change = (amount: string) => `Écart par mois, ${amount}`;
test.each([
  // The cheapest app of a space is free: one that takes its place adds more than its own price of 4 $.
  ["a space that pays", {}, {}, [now("20,00 $"), change("+6,00 $")], "26,00 $"],
  ["one with a card", { mvCardPresent: true }, {}, ["Offert avec la carte Mirovia, −26,00 $", now("0,00 $")], "0,00 $"],
  ["one that has the app", { apps: [...space.apps, "depenses"] }, {}, [now("26,00 $"), change("+0,00 $")], "26,00 $"],
  ["a refused request", {}, { status: "rejected" }, [], "20,00 $"],
])("what a month costs with the apps asked for: %s", (_, ofSpace, ofRequest, lines, total) => {
  const request = { ...asked, ...ofRequest } as SpaceAppRequest;
  render(<AppRequestSlip space={{ ...space, ...ofSpace } as AdminSpace} request={request} />, { wrapper: withTexts() });
  const shown = screen.queryAllByLabelText(/^(Abonnement actuel|Écart|Offert)/).map((row) => row.props["aria-label"]);
  expect(shown.map((line) => line.replaceAll("\u00a0", " "))).toEqual(lines);
  expect(screen.getAllByText(/\$$/).at(-1)).toHaveTextContent(total);
});
