import { render, screen } from "@testing-library/react-native";
import type { OutboxItem } from "@/offline/outbox/records";
import { aNote } from "@/offline/outbox/testing/aPhone";
import { withTexts } from "@/ui/testing/withTexts";
import { PendingRow } from "./PendingRow";

const MAYBE_DONE = /^Peut-être déjà fait/;

test.each<[string, Partial<OutboxItem>, { mayCancel: boolean; isMaybeDone: boolean }]>([
  ["a note that never left", {}, { mayCancel: true, isMaybeDone: false }],
  ["one that left", { attempts: 1, firstTriedAt: 1 }, { mayCancel: false, isMaybeDone: true }],
  ["a sale that never left", { kind: "caisse_sale", maybeSent: true }, { mayCancel: false, isMaybeDone: false }],
])("%s, for a space that isn't the current one", (_, item, { mayCancel, isMaybeDone }) => {
  const note = aNote({ ...item, path: "/erp/kivu/notes" });
  render(<PendingRow item={note} sending={false} onCancel={() => {}} />, { wrapper: withTexts() });
  expect(screen.queryAllByRole("button")).toHaveLength(mayCancel ? 1 : 0);
  expect(screen.queryAllByText(MAYBE_DONE)).toHaveLength(isMaybeDone ? 1 : 0);
  expect(screen.getByText("kivu")).toBeOnTheScreen();
});
