import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { ToastHost } from "./ToastHost";
import { withTexts } from "./testing/withTexts";
import { toast, toastQueue } from "./toast";

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  while (toastQueue.get().toasts.length > 0) act(toast.dismiss);
  jest.useRealTimers();
});

const shown = () => screen.queryByText(/^(un|deux|trois)$/)?.props.children;
/** In steps: an animation starts with the drawing that follows a timer. */
const wait = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 50) act(() => jest.advanceTimersByTime(50));
};

test("each toast waits for its turn and has its full time", () => {
  render(<ToastHost />, { wrapper: withTexts() });
  act(() => {
    toast.show({ message: "un" });
    toast.show({ message: "deux", duration: 2000 });
    toast.show({ message: "trois", tone: "danger" });
  });
  expect(shown()).toBe("un");
  wait(3400);
  expect(shown()).toBe("un");
  wait(300);
  expect(shown()).toBe("deux");
  wait(2100);
  expect(shown()).toBe("trois");
  wait(7500);
  expect(shown()).toBe("trois");
  fireEvent.press(screen.getByRole("button", { name: "Fermer" }));
  wait(200);
  expect(shown()).toBeUndefined();
});

test.each([
  ["shows again, in full", 1000, "un"],
  ["was read by then", 5000, "trois"],
])("a failure makes way for the answer to the latest press, and %s; a screen that was left waits", (_, seen, next) => {
  render(<ToastHost />, { wrapper: withTexts() });
  act(() => toast.show({ message: "un", tone: "danger" }));
  wait(seen);
  act(() => toast.show({ message: "trois", isLate: true }));
  act(() => toast.show({ message: "deux", tone: "success" }));
  wait(500);
  expect(shown()).toBe("deux");
  wait(3500);
  expect(shown()).toBe(next);
  wait(next === "un" ? 8000 : 0);
  expect(shown()).toBe("trois");
});

test("what stays is there until it is closed, between all that comes and goes", () => {
  render(<ToastHost />, { wrapper: withTexts() });
  act(() => toast.show({ message: "un", tone: "danger", stays: true }));
  wait(20_000);
  act(() => toast.show({ message: "deux", isLate: true }));
  act(() => toast.show({ message: "trois", tone: "danger" }));
  wait(500);
  expect(shown()).toBe("trois");
  wait(8000);
  expect(shown()).toBe("deux");
  wait(3700);
  expect(shown()).toBe("un");
  fireEvent.press(screen.getByRole("button", { name: "Fermer" }));
  wait(200);
  expect(shown()).toBeUndefined();
});

test("a toast that still waits can be taken back", () => {
  render(<ToastHost />, { wrapper: withTexts() });
  let waiting = 0;
  act(() => {
    toast.show({ message: "un" });
    waiting = toast.open({ message: "deux" });
    toast.dismiss(waiting);
    toast.dismiss(waiting);
  });
  expect(shown()).toBe("un");
  wait(3700);
  expect(shown()).toBeUndefined();
});

test("a sheet that opens and closes over a toast doesn't lengthen it", () => {
  const { rerender } = render(<ToastHost />, { wrapper: withTexts() });
  act(() => toast.show({ message: "un" }));
  wait(2000);
  rerender(
    <>
      <ToastHost />
      <ToastHost above={0} />
    </>,
  );
  expect(screen.getAllByText("un")).toHaveLength(1);
  wait(1700);
  expect(screen.queryByText("un")).toBeNull();
});

test("two taps on a toast's action run it once", () => {
  render(<ToastHost />, { wrapper: withTexts() });
  const open = jest.fn();
  act(() => toast.show({ message: "un", action: { label: "Voir", onPress: open } }));
  const action = screen.getByRole("button", { name: "Voir" });
  fireEvent.press(action);
  fireEvent.press(action);
  expect(open).toHaveBeenCalledTimes(1);
});
