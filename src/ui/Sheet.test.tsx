import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { ConfirmSheet } from "./ConfirmSheet";
import { Sheet } from "./Sheet";
import { withTexts } from "./testing/withTexts";

afterEach(() => jest.useRealTimers());

const at = (pageY: number) => ({ nativeEvent: { pageY } });

test.each([
  ["a slow drag of 90 points", 90, 1000, 0],
  ["one of 97 points", 97, 1000, 1],
  ["a flick of 40 points", 40, 20, 1],
  ["a drag upwards", -200, 1000, 0],
])("%s closes the sheet or not", (_, distance, milliseconds, times) => {
  jest.useFakeTimers();
  const close = jest.fn();
  render(<Sheet visible title="Encaisser" onClose={close} />, { wrapper: withTexts() });
  const head = screen.getByRole("heading", { name: "Encaisser" });
  fireEvent(head, "startShouldSetResponderCapture", at(100));
  jest.advanceTimersByTime(milliseconds);
  fireEvent(head, "responderMove", at(100 + distance));
  fireEvent(head, "responderRelease", at(100 + distance));
  expect(close).toHaveBeenCalledTimes(times);
});

const aPromise = () => {
  let settle = { resolve: () => {}, reject: () => {} };
  const promise = new Promise<void>((resolve, reject) => {
    settle = { resolve, reject };
  });
  return { promise, ...settle };
};

test("a confirmation can't be left while it runs, stays when it fails and closes when it is done", async () => {
  const close = jest.fn();
  let running = aPromise();
  const confirm = jest.fn(() => running.promise);
  const props = { title: "Supprimer ?", confirmLabel: "Supprimer", onClose: close, onConfirm: confirm };
  render(<ConfirmSheet visible {...props} />, { wrapper: withTexts() });
  const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));

  press("Supprimer");
  press("Supprimer");
  press("Annuler");
  expect(screen.queryByRole("button", { name: "Fermer" })).toBeNull();
  await act(async () => running.reject());
  expect(screen.getByRole("alert")).toHaveTextContent(/n'a pas abouti/);
  expect([confirm.mock.calls.length, close.mock.calls.length]).toEqual([1, 0]);

  running = aPromise();
  press("Supprimer");
  expect(screen.queryByRole("alert")).toBeNull();
  await act(async () => running.resolve());
  expect([confirm.mock.calls.length, close.mock.calls.length]).toEqual([2, 1]);
});
