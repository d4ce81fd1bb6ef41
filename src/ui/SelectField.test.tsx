import { fireEvent, render, screen } from "@testing-library/react-native";
import { SelectField } from "./SelectField";
import { withTexts } from "./testing/withTexts";

const cities = ["Beni", "Boma", "Bukavu", "Goma", "Kananga", "Kinshasa", "Kisangani", "Kolwezi", "Likasi"];
const optionsOf = (labels: string[]) => labels.map((label, value) => ({ value, label }));
const open = () => fireEvent.press(screen.getByRole("button", { name: /^Ville, / }));

test("a long list is searched, a short one isn't", () => {
  const change = jest.fn();
  const { rerender } = render(
    <SelectField label="Ville" value={5} options={optionsOf(cities.slice(1))} onChange={change} />,
    { wrapper: withTexts() },
  );
  open();
  expect(screen.queryByLabelText("Rechercher")).toBeNull();

  rerender(<SelectField label="Ville" value={5} options={optionsOf(cities)} onChange={change} />);
  expect(screen.getByRole("radio", { name: "Kinshasa" })).toBeChecked();
  fireEvent.changeText(screen.getByLabelText("Rechercher"), " GOMA");
  expect(screen.getAllByRole("radio")).toHaveLength(1);
  fireEvent.changeText(screen.getByLabelText("Rechercher"), "Paris");
  expect(screen.getByText("Aucun résultat.")).toBeOnTheScreen();
  fireEvent.changeText(screen.getByLabelText("Rechercher"), "ki");
  fireEvent.press(screen.getByRole("radio", { name: "Kisangani" }));
  expect(change.mock.calls).toEqual([[6]]);
  expect(screen.getByRole("button", { name: "Ville, Kinshasa" })).toBeCollapsed();
});
