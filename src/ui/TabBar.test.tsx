import { fireEvent, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { TabBar, type TabBarProps } from "./TabBar";

jest.mock("expo-router/react-navigation", () => ({ useIsFocused: () => true }));

const icon = () => <Text>icon</Text>;
const routes = [
  { key: "1", name: "apps", options: { title: "Applis" } },
  { key: "2", name: "hidden", options: { tabBarItemStyle: { display: "none" } } },
  { key: "3", name: "chats", params: { from: "menu" }, options: { title: "Chats", tabBarBadge: 7 } },
];

function open(props: Partial<TabBarProps> = {}, isPrevented = false) {
  const navigation = { emit: jest.fn(() => ({ defaultPrevented: isPrevented })), navigate: jest.fn() };
  const given = {
    state: { routes, index: 0 },
    descriptors: Object.fromEntries(routes.map((route) => [route.key, route])),
    navigation,
    insets: { top: 0, right: 0, bottom: 0, left: 0 },
  };
  render(<TabBar {...(given as unknown as TabBarProps)} {...props} />);
  return navigation;
}

test("a press leads to another tab, unless its screen prevents it", () => {
  const { emit, navigate } = open();
  fireEvent.press(screen.getByRole("tab", { name: "Applis" }));
  expect([emit.mock.calls.length, navigate.mock.calls.length]).toEqual([1, 0]);
  fireEvent.press(screen.getByRole("tab", { name: "Chats, 7" }));
  expect(navigate).toHaveBeenCalledWith("chats", { from: "menu" });

  screen.unmount();
  const prevented = open({}, true);
  fireEvent.press(screen.getByRole("tab", { name: "Chats, 7" }));
  expect(prevented.navigate).not.toHaveBeenCalled();
});

test("while the extra item is open, no tab is selected", () => {
  open({ button: { index: 1, label: "Menu", icon, expanded: true, onPress: () => {} } });
  expect(screen.getByRole("button", { name: "Menu" })).toBeExpanded();
  expect(screen.getByRole("tab", { name: "Applis" })).not.toBeSelected();
  const shown = screen.getAllByText(/Applis|Menu|Chats/).map((label) => label.props.children);
  expect(shown).toEqual(["Applis", "Menu", "Chats"]);
});
