import { act, screen } from "expo-router/testing-library";
import { type ErpBadges, erpBadgesKey } from "@/contract/badges";
import type { SpaceSummary } from "@/contract/mobile";
import { aSpace, employee, openApp, silent } from "@/shell/navigation/testApp";
import { updateErpBadges } from "./badges";
import { reminderOf } from "./CardReminder";

const badges = (unread: number | null, overdue = 0, today = 0): ErpBadges => ({
  date: "2026-01-31",
  chats: unread === null ? null : { unread },
  activities: { overdue, today, planned: 9 },
});

test("the tabs show what is new, and say it exactly", async () => {
  const key = erpBadgesKey("kivu");
  updateErpBadges(silent, "kivu", () => badges(5));
  expect(silent.getQueryData(key)).toBeUndefined(); // nothing read yet, nothing to change
  silent.setQueryData(key, badges(100, 2, 3));
  await openApp("/", employee).shown("/accueil");
  expect(screen.getByLabelText("Chats, 100 messages non lus")).toHaveTextContent("99+Chats");
  expect(screen.getByLabelText("Activités, 5 à traiter")).toHaveTextContent("5Activités");
  act(() => updateErpBadges(silent, "kivu", () => badges(null)));
  expect(await screen.findByLabelText("Chats")).toHaveTextContent("Chats");
  expect(screen.getByLabelText("Activités")).toHaveTextContent("Activités");
  expect(screen.getByLabelText("Compte, Aline")).toHaveTextContent("ACompte");
});

test("a space that isn't open counts nothing", async () => {
  silent.setQueryData(erpBadgesKey("goma"), badges(7, 1));
  const space: SpaceSummary = { ...aSpace("goma"), status: "suspended" };
  await openApp("/", { ...employee, space } as typeof employee).shown("/accueil");
  expect(screen.getByLabelText("Chats")).toHaveTextContent("Chats");
  expect(screen.getByLabelText("Menu")).toBeTruthy();
});

test.each([
  [true, "renouveler", "missing"],
  [false, "renouveler", "renouveler"],
  [false, "autre", null],
  [false, null, null],
])("card missing %s, to be done %s: the reminder %s", (mvCardMissing, mvCardAction, kind) =>
  expect(reminderOf({ mvCardMissing, mvCardAction } as SpaceSummary)).toBe(kind),
);
