import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { observable } from "@/core/observable";
import { OfflineBanner } from "./OfflineBanner";
import { OfflineBannerView } from "./OfflineBannerView";
import { touchAt } from "./testing/finger";
import { withTexts } from "./testing/withTexts";

const mockState = observable({
  online: true,
  pending: 0,
  failed: [] as object[],
  inflight: [] as object[],
  flushing: false,
});
jest.mock("@/offline/connectivity", () => ({ useConnectivity: () => mockState.useValue((state) => state) }));
jest.mock("@/offline/outbox/useOutbox", () => ({ useOutbox: () => mockState.useValue((state) => state) }));

afterEach(() => jest.useRealTimers());

const calm = { online: true, pending: 0, failed: 0, sending: false };

test.each([
  [{ online: false, failed: 3 }, "Hors ligne · vos ajouts partiront au retour du réseau"],
  [{ online: false, readOnly: true }, "Hors ligne · consultation seulement : rien ne s’enregistre sans réseau ici"],
  [{ online: false, readOnly: true, pending: 1 }, "Hors ligne · 1 envoi en attente"],
  [{ failed: 2, pending: 5, sending: true }, "2 envois à revoir"],
  [{ sending: true }, "Envoi d'un élément…"],
  [{ pending: 5 }, "Envoi de 5 éléments…"],
])("%j reads: %s", (state, text) => {
  render(<OfflineBannerView {...calm} {...state} />, { wrapper: withTexts() });
  expect(screen.root).toHaveTextContent(text);
  expect(screen.queryByRole("button")).toBeNull();
});

test("a press opens what the banner speaks of", () => {
  const review = jest.fn();
  const pending = jest.fn();
  const actions = { onReview: review, onPending: pending };
  const { rerender } = render(<OfflineBannerView {...calm} failed={1} {...actions} />, { wrapper: withTexts() });
  fireEvent.press(screen.getByRole("button"));
  rerender(<OfflineBannerView {...calm} online={false} failed={1} {...actions} />);
  fireEvent.press(screen.getByRole("button"));
  expect([review.mock.calls.length, pending.mock.calls.length]).toEqual([1, 1]);
});

const set = (state: Parameters<typeof mockState.set>[0]) => act(() => mockState.set(state));
const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const banner = () => render(<OfflineBanner />, { wrapper: withTexts() });

test("a bar over the page comes once it has lasted, and its room goes as late: a weak moment moves nothing", () => {
  jest.useFakeTimers();
  banner();
  set({ online: false });
  wait(3000);
  set({ online: true });
  wait(5000);
  expect(screen.toJSON()).toBeNull();

  set({ online: false, pending: 2, inflight: [{}] });
  wait(5000);
  expect(screen.root).toHaveTextContent("Hors ligne · 3 envois en attente");
  fireEvent(screen.root, "layout", { nativeEvent: { layout: { height: 70 } } });
  set({ online: true, flushing: true });
  expect(screen.root).toHaveTextContent("Envoi de 3 éléments…");
  set({ pending: 0, inflight: [], flushing: false });
  expect(screen.root).toHaveTextContent(""); // it says nothing that is over
  expect(screen.root).toHaveStyle({ minHeight: 70 });
  wait(5000);
  expect(screen.toJSON()).toBeNull();
});

test("it doesn't move what somebody is tapping", () => {
  jest.useFakeTimers();
  banner();
  set({ online: false });
  for (let tap = 0; tap < 20; tap++) {
    touchAt(200, 700, performance.now());
    wait(400);
  }
  expect(screen.toJSON()).toBeNull();
  wait(1000);
  expect(screen.root).toHaveTextContent(/^Hors ligne/);
});

test("a screen that opens without a network says so from the start; one that opens while something leaves doesn't", () => {
  set({ online: false });
  banner();
  expect(screen.root).toHaveTextContent(/^Hors ligne/);
  screen.unmount();
  set({ online: true, inflight: [{}] });
  banner();
  expect(screen.toJSON()).toBeNull();
  set({ inflight: [] });
});
