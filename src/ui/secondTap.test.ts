import { DeviceEventEmitter } from "react-native";
import { isSecondTap, placeChanged, touchNotes } from "./secondTap";
import { touchAt } from "./testing/finger";

let now = 0;
beforeEach(() => {
  jest.useFakeTimers();
  now += 1_000_000;
  jest.spyOn(performance, "now").mockImplementation(() => now);
  touchAt(200, 700, now);
});
afterEach(() => jest.restoreAllMocks());

type Second = { x?: number; begun?: number; heard?: number; answer?: number };
test.each<[string, Second, boolean]>([
  ["is the second one", {}, true],
  ["comes later, and is meant", { begun: 500 }, false],
  ["lies on the next button", { x: 244 }, false],
  ["is heard of late, on a slow phone", { begun: 300, heard: 900 }, true],
  ["comes after an answer that took its time", { answer: 3000, begun: 3300 }, true],
  ["comes once a sheet has slid away, and is meant", { answer: 190, begun: 600 }, false],
  ["had begun when the new screen showed", { answer: 350, begun: 300 }, true],
])("a tap at the place of the one before %s", (_, { x = 200, begun = 250, heard = begun, answer = 0 }, expected) => {
  placeChanged();
  const first = now;
  const steps: [number, () => void][] = [
    [begun, () => touchAt(x, 700, first + begun)],
    [answer, placeChanged],
  ];
  for (const [at, step] of steps.sort(([one], [other]) => one - other)) {
    now = first + at;
    step();
  }
  now = first + Math.max(heard, answer);
  expect(isSecondTap()).toBe(expected);
});

test("after the phone's back button, a tap at the place of the one before is meant", () => {
  placeChanged();
  now += 2000;
  DeviceEventEmitter.emit("hardwareBackPress");
  placeChanged();
  now += 300;
  touchAt(200, 700, now);
  expect(isSecondTap()).toBe(false);
});

test("what a screen reader presses, and what an answer opens after a second tap, is none", () => {
  placeChanged();
  expect(isSecondTap()).toBe(false);
  now += 200;
  touchAt(200, 700, now);
  touchNotes.onTouchEnd();
  expect(isSecondTap()).toBe(true);
  jest.advanceTimersByTime(100);
  expect(isSecondTap()).toBe(false);
});
