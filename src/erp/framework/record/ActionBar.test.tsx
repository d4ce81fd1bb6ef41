import { fireEvent, render, screen } from "@testing-library/react-native";
import { withTexts } from "@/ui/testing/withTexts";
import { ActionBar } from "./ActionBar";
import type { RecordAction } from "./recordActions";

const anAction = (label: string, more: Partial<RecordAction> = {}): RecordAction => ({
  key: label,
  label,
  onPress: () => undefined,
  ...more,
});

test("what the rights add joins the open sheet, above the rows that a finger may be on its way to", () => {
  const known = ["Partager", "Modifier", "Fiche du client"].map((label) => anAction(label));
  const { rerender } = render(<ActionBar actions={known} />, { wrapper: withTexts() });
  fireEvent.press(screen.getByRole("button", { name: "Plus d'actions" }));
  const rows = () => screen.getAllByText(/^(Fiche du client|Annuler le devis)$/).map(({ props }) => props.children);
  expect(rows()).toEqual(["Fiche du client"]);
  rerender(<ActionBar actions={[...known, anAction("Annuler le devis", { tone: "danger" })]} />);
  expect(rows()).toEqual(["Annuler le devis", "Fiche du client"]);
});
