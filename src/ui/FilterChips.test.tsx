import { fireEvent, render, screen } from "@testing-library/react-native";
import { FilterChips } from "./FilterChips";

const options = ["a", "b", "c"].map((value, count) => ({ value, label: value, count }));

test("one choice is never taken back, several are", () => {
  const change = jest.fn();
  const { rerender } = render(<FilterChips label="États" options={options} value="a" onChange={change} />);
  fireEvent.press(screen.getByRole("radio", { name: "a, 0", checked: true }));
  expect(change).toHaveBeenLastCalledWith("a");

  rerender(<FilterChips label="États" options={options} value={["a", "b"]} onChange={change} multiple />);
  fireEvent.press(screen.getByRole("checkbox", { name: "a, 0" }));
  expect(change).toHaveBeenLastCalledWith(["b"]);
  fireEvent.press(screen.getByRole("checkbox", { name: "c, 2", checked: false }));
  expect(change).toHaveBeenLastCalledWith(["a", "b", "c"]);
});
