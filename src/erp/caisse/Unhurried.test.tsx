import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { Unhurried, UnhurriedOnceThere } from "./Unhurried";

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

const isDeaf = () => screen.getByText("Valider").parent?.parent?.props.style[1].pointerEvents === "none";

test.each([
  ["fast", 16],
  ["slow", 600],
])("a %s phone takes touches half a second after it drew what is there", (_, frame) => {
  jest.spyOn(global, "requestAnimationFrame").mockImplementation((draw) => Number(setTimeout(draw, frame)));
  render(
    <Unhurried>
      <Text>Valider</Text>
    </Unhurried>,
  );
  act(() => jest.advanceTimersByTime(frame + 450));
  expect(isDeaf()).toBe(true);
  act(() => jest.advanceTimersByTime(frame + 50));
  expect(isDeaf()).toBe(false);
});

test.each([
  ["waited for it", 0, 250],
  ["tapped in vain meanwhile", 1, 500],
])("an amount that comes late is charged by whoever %s, once it can be read", (_, taps, pause) => {
  const button = (isThere: boolean) => (
    <UnhurriedOnceThere isThere={isThere}>
      <Text>Valider</Text>
    </UnhurriedOnceThere>
  );
  render(button(false));
  act(() => jest.advanceTimersByTime(1000));
  for (let tap = 0; tap < taps; tap++) fireEvent(screen.getByText("Valider"), "touchStart");
  screen.rerender(button(true));
  act(() => jest.advanceTimersByTime(pause - 50));
  expect(isDeaf()).toBe(true);
  act(() => jest.advanceTimersByTime(100));
  expect(isDeaf()).toBe(false);
});
