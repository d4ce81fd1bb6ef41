import { act, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { Unhurried } from "./Unhurried";

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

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
  const isDeaf = () => screen.getByText("Valider").parent?.parent?.props.style[1].pointerEvents === "none";
  act(() => jest.advanceTimersByTime(frame + 450));
  expect(isDeaf()).toBe(true);
  act(() => jest.advanceTimersByTime(frame + 50));
  expect(isDeaf()).toBe(false);
});
