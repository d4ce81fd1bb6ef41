import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseSession } from "@/contract/caisse";
import { money } from "@/contract/fields";
import type { OutboxItem } from "@/offline/outbox/records";
import { queryClient } from "@/offline/queryClient";
import { followConfirmedSales, withCash } from "./drawer";

let mockConfirm: (item: Partial<OutboxItem>) => void;
jest.mock("@/offline/outbox/phoneOutbox", () => ({
  onConfirmed: (_kind: string, told: typeof mockConfirm) => {
    mockConfirm = told;
  },
}));

const usd = (total: number, cdfPerUsd: number | null = 2800) => ({ total, currency: "USD", cdfPerUsd });
const cdf = (total: number) => ({ total, currency: "CDF", cdfPerUsd: null });

test.each([
  ["nothing waits", money(100, "USD", 2800), [], money(100, "USD", 2800)],
  [
    "dollars, and what they are worth in francs",
    money(100, "USD", 2800),
    [usd(0.1), usd(0.2)],
    money(100.3, "USD", 2800),
  ],
  ["francs", money(5000, "CDF"), [cdf(1500), cdf(500)], money(7000, "CDF")],
  ["another currency than the drawer's", money(100, "USD", 2800), [cdf(1500)], money(100, "USD", 2800)],
  ["a drawer that isn't counted", null, [usd(12)], null],
])("the cash of sales that the space lacks: %s", (_, expectedCash, sales, inDrawer) => {
  expect(withCash({ expectedCash }, sales)).toEqual({ expectedCash: inDrawer });
});

test("a sale that has just left the phone stays in the drawer, whatever was asked before", async () => {
  const key = caisseKeys.session("lac", 7);
  const before = { id: 7, expectedCash: money(100, "USD") } as CaisseSession;
  queryClient.setQueryData(key, before);
  const asked = queryClient.fetchQuery({
    queryKey: key,
    queryFn: () => new Promise((done) => setTimeout(done, 10, before)),
  });
  followConfirmedSales();
  mockConfirm({ path: "/erp/lac/caisse/offline-orders", body: { sessionId: 7, total: 12, currency: "USD" } });
  await asked.catch(() => undefined);
  expect(queryClient.getQueryData<CaisseSession>(key)?.expectedCash?.amount).toBe(112);
  queryClient.clear();
});
