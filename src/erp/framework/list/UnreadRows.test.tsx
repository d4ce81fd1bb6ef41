import { act, render, screen } from "@testing-library/react-native";
import { snapshot } from "@/offline/outbox/phoneOutbox";
import type { OutboxSnapshot } from "@/offline/outbox/records";
import { aNote } from "@/offline/outbox/testing/aPhone";
import { queryClient } from "@/offline/queryClient";
import { withTexts } from "@/ui/testing/withTexts";
import { UnreadRows } from "./UnreadRows";

const PATH = "/erp/kivu/contacts";
const LIST = ["erp", "kivu", "contacts", "list", {}];
const contact = aNote({ path: PATH, label: "Amani", invalidate: [["erp", "kivu", "contacts"]] });

const outbox = (state: Partial<OutboxSnapshot>) =>
  act(() => snapshot.set({ pending: [], outgoing: [], delivered: [], failed: [], ready: true, ...state }));
const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));

beforeEach(async () => {
  jest.useFakeTimers();
  await outbox({});
  queryClient.setQueryData(LIST, { pages: [{ items: [] }] });
  render(<UnreadRows path={PATH} read={LIST} />, { wrapper: withTexts() });
});
afterEach(() => {
  queryClient.clear();
  jest.useRealTimers();
});

test("what waited stands there without a gap until the list holds it, and is no longer said to wait", async () => {
  await outbox({ pending: [contact] });
  expect(screen.getByLabelText("Amani, En attente d'envoi")).toBeVisible();
  await outbox({ delivered: [{ ...contact, deliveredAt: Date.now() }] });
  expect(screen.getByLabelText("Amani, Enregistré")).toBeVisible();
  expect(screen.queryByText(/En attente/)).toBeNull();
});

test("what is sent and read within seconds moves no row of the list; what isn't read shows", async () => {
  await outbox({ outgoing: [contact] });
  await wait(3000);
  await outbox({ delivered: [{ ...contact, deliveredAt: Date.now() }] });
  await wait(3000);
  expect(screen.toJSON()).toBeNull();
  await wait(2000);
  expect(screen.getByLabelText("Amani, Enregistré")).toBeVisible();
});
