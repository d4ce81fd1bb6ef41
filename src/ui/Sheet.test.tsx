import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { NavigationContext } from "expo-router/react-navigation";
import { type ComponentProps, useState } from "react";
import { ConfirmSheet } from "./ConfirmSheet";
import { Field } from "./Field";
import { Sheet } from "./Sheet";
import { SheetGate } from "./SheetGate";
import { touchAt } from "./testing/finger";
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
  act(() => jest.advanceTimersByTime(milliseconds));
  fireEvent(head, "responderMove", at(100 + distance));
  fireEvent(head, "responderRelease", at(100 + distance));
  expect(close).toHaveBeenCalledTimes(times);
});

test("the late second tap of a double tap doesn't close the sheet that the first one opened", () => {
  jest.useFakeTimers();
  const close = jest.fn();
  const tap = (name: string) => {
    touchAt(200, 700, performance.now());
    fireEvent.press(screen.getByRole("button", { name }));
  };
  touchAt(200, 700, performance.now());
  const props = { title: "Supprimer ?", confirmLabel: "Supprimer", onClose: close, onConfirm: jest.fn() };
  render(<ConfirmSheet visible {...props} />, { wrapper: withTexts() });
  act(() => jest.advanceTimersByTime(450));
  tap("Annuler");
  tap("Fermer");
  expect(close).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(600));
  tap("Annuler");
  expect(close).toHaveBeenCalledTimes(1);
});

function NoteSheet({ overAll }: { overAll?: boolean }) {
  const [note, setNote] = useState("");
  return (
    <Sheet visible title="Note" onClose={() => {}} overAll={overAll}>
      <Field label="Note" value={note} onChangeText={setNote} />
    </Sheet>
  );
}

test("nothing rises while the gate is closed; what was open stays, as it was typed", () => {
  const gated = (isOpen: boolean) => (
    <SheetGate value={isOpen}>
      <NoteSheet />
    </SheetGate>
  );
  const { rerender } = render(gated(false), { wrapper: withTexts() });
  expect(screen.queryByText("Note")).toBeNull();
  rerender(gated(true));
  fireEvent.changeText(screen.getByDisplayValue(""), "Rappeler demain");
  rerender(gated(false));
  expect(screen.getByDisplayValue("Rappeler demain")).toBeOnTheScreen();
});

type Screen = NonNullable<ComponentProps<typeof NavigationContext>["value"]>;

test("a screen's sheet shows only while the screen is in front, and comes back as it was typed", () => {
  const told = new Set<() => void>();
  let isFocused = true;
  const addListener = (_: string, tell: () => void) => {
    told.add(tell);
    return () => told.delete(tell);
  };
  const focus = (next: boolean) => {
    isFocused = next;
    act(() => {
      for (const tell of told) tell();
    });
  };
  const inScreen = (isOpen: boolean, overAll?: boolean) => (
    <SheetGate value={isOpen}>
      <NavigationContext value={{ isFocused: () => isFocused, addListener } as unknown as Screen}>
        <NoteSheet overAll={overAll} />
      </NavigationContext>
    </SheetGate>
  );
  const { rerender } = render(inScreen(true), { wrapper: withTexts() });
  fireEvent.changeText(screen.getByDisplayValue(""), "Rappeler demain");
  focus(false);
  expect(screen.queryByText("Note")).toBeNull();
  rerender(inScreen(false));
  focus(true); // back behind the lock: to open it again would be to open it above
  expect(screen.queryByText("Note")).toBeNull();
  rerender(inScreen(true));
  expect(screen.getByDisplayValue("Rappeler demain")).toBeOnTheScreen();

  focus(false);
  rerender(inScreen(true, true));
  expect(screen.getByDisplayValue("Rappeler demain")).toBeOnTheScreen();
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
  const { rerender } = render(<ConfirmSheet visible {...props} />, { wrapper: withTexts() });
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
  await act(async () => running.reject());
  rerender(<ConfirmSheet visible={false} {...props} />);
  rerender(<ConfirmSheet visible {...props} />);
  expect(screen.queryByRole("alert")).toBeNull(); // opened again, it begins anew
  running = aPromise();
  press("Supprimer");
  await act(async () => running.resolve());
  expect([confirm.mock.calls.length, close.mock.calls.length]).toEqual([3, 1]);
});
