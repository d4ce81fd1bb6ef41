import { fireEvent, render, screen } from "@testing-library/react-native";
import Phone from "lucide-react-native/icons/phone";
import { Dimensions } from "react-native";
import { IconButton } from "./IconButton";
import { ListGroup, ListSeparator } from "./ListGroup";
import { ListRow } from "./ListRow";

const setWindow = (width: number, fontScale: number) =>
  Dimensions.set({ window: { ...Dimensions.get("window"), width, fontScale } });
afterEach(() => setWindow(390, 1));

test("a row says all that it shows", () => {
  const press = jest.fn();
  render(<ListRow title="FAC/42" subtitle="Pharmacie" value="12 $" pill="En retard" count={140} onPress={press} />);
  fireEvent.press(screen.getByRole("button", { name: "FAC/42, Pharmacie, En retard, 12 $, 140" }));
  expect(press).toHaveBeenCalledTimes(1);
});

test("a control at the end of a row is reached by itself", () => {
  const press = jest.fn();
  const change = jest.fn();
  const control = <IconButton icon={Phone} label="Rappel" onPress={change} />;
  const { rerender } = render(<ListRow title="Appeler" trailing={control} />);
  expect(screen.queryByLabelText("Appeler")).toBeNull();
  fireEvent.press(screen.getByRole("button", { name: "Rappel" }));
  expect(change).toHaveBeenCalledTimes(1);

  rerender(<ListRow title="Appeler" trailing={control} onPress={press} />);
  const row = screen.getByRole("button", { name: "Appeler" });
  expect(row).not.toContainElement(screen.getByRole("button", { name: "Rappel" }));
  fireEvent.press(row);
  expect(press).toHaveBeenCalledTimes(1);
});

test("a choice is checked when it is selected", () => {
  render(<ListRow title="Français" accessibilityRole="radio" selected onPress={() => {}} />);
  expect(screen.getByRole("radio", { name: "Français" })).toBeChecked();
});

test.each([
  [390, 1.15, 1],
  [390, 1.2, undefined],
  [320, 1, undefined],
])("on a screen %d wide, at a font scale of %d, a value is cut after line %s", (width, fontScale, lines) => {
  setWindow(width, fontScale);
  render(<ListRow title="Total" value="1 240 $" />);
  expect(screen.getByText("1 240 $").props.numberOfLines).toBe(lines);
});

test("rows that a condition leaves out leave no divider", () => {
  render(
    <ListGroup>
      <ListRow title="Un" />
      {false}
      {null}
      <ListRow title="Deux" />
    </ListGroup>,
  );
  expect(screen.UNSAFE_getAllByType(ListSeparator)).toHaveLength(1);
});
