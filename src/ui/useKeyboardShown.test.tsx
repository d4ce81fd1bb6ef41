import { act, render, renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { DeviceEventEmitter, Keyboard } from "react-native";
import { SafeAreaInsetsContext } from "react-native-safe-area-context";
import { Sheet } from "./Sheet";
import { withTexts } from "./testing/withTexts";
import { useBottomInset } from "./useKeyboardShown";

const Texts = withTexts();
const wrapper = ({ children }: { children: ReactNode }) => (
  <SafeAreaInsetsContext value={{ top: 24, bottom: 48, left: 0, right: 0 }}>
    <Texts>{children}</Texts>
  </SafeAreaInsetsContext>
);
const keyboard = (event: "keyboardDidShow" | "keyboardDidHide") =>
  act(() => DeviceEventEmitter.emit(event, { endCoordinates: { screenX: 0, screenY: 470, width: 360, height: 330 } }));

afterEach(() => keyboard("keyboardDidHide"));

test("the keyboard covers the phone's buttons: nothing is kept free for them", () => {
  const { result } = renderHook(useBottomInset, { wrapper });
  expect(result.current).toBe(48);
  keyboard("keyboardDidShow");
  expect(result.current).toBe(0);
  keyboard("keyboardDidHide");
  expect(result.current).toBe(48);
});

test("a sheet makes room only for a keyboard that rises after it: one that is up goes first", () => {
  const dismiss = jest.spyOn(Keyboard, "dismiss").mockImplementation(() => {});
  const open = () => render(<Sheet visible title="Prix" onClose={() => {}} />, { wrapper }).unmount();
  open();
  expect(dismiss).not.toHaveBeenCalled();
  keyboard("keyboardDidShow");
  open();
  expect(dismiss).toHaveBeenCalledTimes(1);
});
