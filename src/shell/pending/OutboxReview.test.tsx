import { render, screen } from "@testing-library/react-native";
import { snapshot } from "@/offline/outbox/phoneOutbox";
import type { OutboxItem } from "@/offline/outbox/records";
import { withTexts } from "@/ui/testing/withTexts";
import { OutboxReview } from "./OutboxReview";

const aWrite = (more: Partial<OutboxItem> = {}): OutboxItem => ({
  id: "1",
  method: "POST",
  path: "/erp/kivu/contacts",
  label: "Ets Zawadi",
  createdAt: Date.now(),
  attempts: 0,
  serverFailures: 0,
  nextAttemptAt: 0,
  invalidate: [],
  ...more,
});

test.each([
  ["caisse_session_closed", /déjà fermée/, /pour la corriger/],
  ["idempotency_write_unknown", /n'a pas confirmé/, /pour vérifier/],
])("a sale stopped by %s is named with its reason, and its till", (code, reason, advice) => {
  const outcome = { status: "failed", at: Date.now(), error: { status: 422, code, message: "" } } as const;
  const sale = {
    id: "s",
    mode: "online",
    label: "Vente · 12 $",
    scope: "caisse:1",
    startedAt: 1,
    invalidate: [],
  } as const;
  snapshot.set({ failed: [], inflight: [{ ...sale, invalidate: [], request: { method: "POST", path: "" }, outcome }] });
  render(<OutboxReview />, { wrapper: withTexts() });
  for (const text of ["Vente · 12 $", reason, advice]) expect(screen.getByText(text)).toBeOnTheScreen();
  expect(screen.queryAllByRole("button")).toEqual([]);
  snapshot.set({ inflight: [] });
});

test.each([
  [{}, "space_not_found", ["Renvoyer", "Retirer"], null],
  [{}, "idempotency_write_unknown", ["Retirer"], null],
  [{ kind: "invoice_payment" }, "space_not_found", ["Renvoyer"], /Renvoyez-le ;/],
  [{ kind: "caisse_sale" }, "idempotency_write_unknown", [], /S'il manque dans l'espace/],
] as const)("a refused write %j (%s) offers %j", (more, code, actions, note) => {
  snapshot.set({ failed: [aWrite({ ...more, lastError: { status: 409, code, message: "" }, failedAt: Date.now() })] });
  render(<OutboxReview />, { wrapper: withTexts() });
  expect(screen.getByText("À revoir")).toBeOnTheScreen();
  const labels = screen.queryAllByRole("button").map(({ props }) => props.accessibilityLabel);
  expect(labels).toEqual(actions);
  const saysRefused = screen.queryByText(/ont été refusés/) !== null;
  expect(saysRefused).toBe(labels.includes("Renvoyer")); // the space may have made what can't be sent again
  if (note) expect(screen.getByText(note)).toBeOnTheScreen();
  else expect(screen.queryByText(/Argent déjà encaissé/)).toBeNull();
});
