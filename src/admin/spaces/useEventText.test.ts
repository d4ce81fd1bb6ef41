import { messageOf } from "./useEventText";

test("a journal entry names apps only where its message holds them", () => {
  const message = "ventes, stock\nDemandé par\nle client";
  expect(messageOf({ type: "apps_requested", message })).toEqual({
    apps: ["ventes", "stock"],
    text: "Demandé par le client",
  });
  expect(messageOf({ type: "attempt_failed", message: "a, b" })).toEqual({ apps: [], text: "a, b" });
  expect(messageOf({ type: "mv_card_added", message: "compte" })).toEqual({ apps: [], text: "" });
});
