import { fireEvent, render, screen } from "@testing-library/react-native";
import { Dimensions, ScrollView } from "react-native";
import { withTexts } from "@/ui/testing/withTexts";
import { OnboardingPager } from "./OnboardingPager";

jest.mock("@/ui/useHardwareBack", () => ({ useHardwareBack: () => undefined }));
jest.mock("@/ui/useReducedMotion", () => ({ useReducedMotion: () => false }));

const pages = ["A", "B", "C"].map((key) => ({ key, eyebrow: "", title: key, body: "", art: null }));
const scroller = () => screen.UNSAFE_getAllByType(ScrollView)[0]!;
const scrollTo = (page: number) =>
  fireEvent.scroll(scroller(), { nativeEvent: { contentOffset: { x: page * Dimensions.get("window").width } } });
const titleRead = () => screen.getByRole("heading").props.children;

test("a button turns the page at once and for good, unless a finger holds it back", () => {
  const primary = { label: "Go", onPress: jest.fn() };
  render(<OnboardingPager pages={pages} primary={primary} onSkip={jest.fn()} />, { wrapper: withTexts() });
  fireEvent.press(screen.getByRole("button", { name: "Suivant" }));
  scrollTo(0.1);
  expect(titleRead()).toBe("B");
  fireEvent(scroller(), "scrollBeginDrag");
  scrollTo(0);
  expect(titleRead()).toBe("A");
  scrollTo(1.5);
  expect(titleRead()).toBe("C");
  expect(screen.getByRole("button", { name: "Go" })).toBeOnTheScreen();
});
