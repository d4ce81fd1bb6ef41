import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { type ReactNode, useState } from "react";
import { ApiError } from "@/core/apiError";
import { queryClient } from "@/offline/queryClient";
import { withTexts } from "@/ui/testing/withTexts";
import { toastQueue } from "@/ui/toast";
import { LineEditor } from "./LineEditor";
import { type EditorLine, type LineProduct, lineFromProduct, storedLine } from "./lineValues";
import type { ProductSource } from "./products";

let mockScanned = "";
jest.mock("@/ui/scanner/useScanner", () => ({
  useScanner: () => ({ scan: async () => ({ code: mockScanned, format: "ean13" }) }),
}));

const Texts = withTexts();
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>
    <Texts>{children}</Texts>
  </QueryClientProvider>
);
const product = (id: number, label: string): LineProduct => ({
  id,
  label,
  barcode: `600${id}`,
  price: 12.5,
  uom: null,
  taxPercent: 0,
});
const savon = product(1, "Savon");
const sirop = product(2, "Sirop");

let lines: EditorLine[] = [];
function Editor({ products, start }: { products: ProductSource; start: EditorLine[] }) {
  const [value, setValue] = useState(start);
  lines = value;
  return <LineEditor space="acme" currency="USD" products={products} lines={value} onChange={setValue} />;
}
const open = (products: ProductSource, start: EditorLine[] = []) =>
  render(<Editor products={products} start={start} />, { wrapper });
/** Sheets slide, and what is on its way arrives. */
const settle = () => act(() => jest.advanceTimersByTimeAsync(400));
const press = async (name: string | RegExp) => {
  fireEvent.press(screen.getAllByRole("button", { name })[0]!);
  await settle();
};
const said = () => toastQueue.get().toasts.map(({ message }) => message);
const quantities = () => lines.map(({ label, quantity }) => `${quantity} ${label}`);

beforeEach(() => jest.useFakeTimers());

test("a line that was left without confirming is as it was when it opens again", async () => {
  open({ items: [savon] }, [lineFromProduct(savon)]);
  await press("Modifier Savon");
  await press("Augmenter : Quantité");
  fireEvent.changeText(screen.getByLabelText("Prix unitaire"), "9,5");
  await press("Fermer");
  await press("Modifier Savon");
  expect(screen.getByLabelText("Quantité").props.value).toBe("1");
  expect(screen.getByLabelText("Prix unitaire").props.value).toBe("12,50");
  await press("Valider");
  expect(lines).toEqual([expect.objectContaining({ quantity: 1, priceUnit: 12.5, priceSet: false })]);
});

test("a quantity of 0 holds its line back; an emptied one is as it was", async () => {
  open({ items: [savon] }, [{ ...lineFromProduct(savon), quantity: 3 }]);
  await press("Modifier Savon");
  fireEvent.changeText(screen.getByLabelText("Quantité"), "0");
  expect(screen.getByText("Indiquez une quantité.")).toBeOnTheScreen();
  expect(screen.getByRole("button", { name: "Valider" })).toBeDisabled();
  fireEvent.changeText(screen.getByLabelText("Quantité"), "");
  await press("Valider");
  expect(quantities()).toEqual(["3 Savon"]);
});

test("a price that can't be read is not taken for the list price", async () => {
  open({ items: [savon] }, [{ ...lineFromProduct(savon), priceUnit: 9.5, priceSet: true }]);
  await press("Modifier Savon");
  fireEvent.changeText(screen.getByLabelText("Prix unitaire"), "1.234");
  expect(screen.getByRole("button", { name: "Valider" })).toBeDisabled();
  fireEvent.changeText(screen.getByLabelText("Prix unitaire"), "");
  await press("Valider");
  expect(lines[0]).toMatchObject({ priceUnit: 12.5, priceSet: false });
});

test("a free line without a description keeps its price once it gets one", async () => {
  const nameless = {
    id: 4,
    kind: "label",
    productId: null,
    label: "",
    quantity: 1,
    unitPrice: 30,
    discount: 0,
  } as const;
  open({ items: [savon] }, [storedLine(nameless)]);
  await press(/^Modifier/);
  fireEvent.changeText(screen.getByLabelText("Description"), "Transport");
  await press("Valider");
  expect(lines[0]).toMatchObject({ label: "Transport", priceUnit: 30 });
});

test("a catalogue that can't be read is told as that, by the picker and by a scan", async () => {
  const retry = jest.fn();
  open({ failed: { error: new ApiError(502, "odoo_error"), retry } });
  mockScanned = "6001";
  await press("Scanner");
  expect(said()).toEqual([expect.stringMatching(/erreur s.est produite dans l.espace/)]);
  await press("Ajouter un article");
  await press("Réessayer");
  expect(retry).toHaveBeenCalledTimes(1);
});

test("a message is about the code that was scanned last", async () => {
  open({ items: [savon] });
  for (const [code, told] of [
    ["7001", ["Aucun article ne porte le code 7001."]],
    ["7002", ["Aucun article ne porte le code 7002."]],
    ["6001", []],
  ] as const) {
    mockScanned = code;
    await press("Scanner");
    expect(said()).toEqual(told);
  }
});

test("a scanned product joins the lines as they are when the space has found it", async () => {
  let answer = (_: LineProduct[]) => {};
  const search = () => new Promise<LineProduct[]>((resolve) => (answer = resolve));
  open({ items: [savon], search }, []);
  mockScanned = " 6002 ";
  await press("Scanner");
  await press("Ajouter un article");
  await press(/^Savon/);
  expect(quantities()).toEqual(["1 Savon"]);
  await act(async () => answer([sirop]));
  expect(quantities()).toEqual(["1 Savon", "1 Sirop"]);

  mockScanned = "6001";
  await press("Scanner");
  expect(quantities()).toEqual(["2 Savon", "1 Sirop"]);
});
