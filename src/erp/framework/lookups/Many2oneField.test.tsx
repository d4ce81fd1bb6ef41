import { QueryClientProvider } from "@tanstack/react-query";
import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { type ReactNode, useState } from "react";
import { IDEMPOTENCY_HEADER, type LookupOption } from "@/contract/fields";
import type { ApiOptions } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { queryClient } from "@/offline/queryClient";
import { withTexts } from "@/ui/testing/withTexts";
import { Many2oneField, type Relation } from "./Many2oneField";

/** The space's tags. `mockFate`: what becomes of the next creations. */
let mockTags: LookupOption[] = [];
const mockFate: ("lost" | "known")[] = [];
const mockAsked: string[] = [];
const mockKeys: string[] = [];
jest.mock("@/core/api", () => ({
  ...jest.requireActual("@/core/api"),
  async api(path: string, { method, body, headers }: ApiOptions = {}) {
    const asked = path.replace("/erp/acme/lookup/", "");
    if (method !== "POST") {
      mockAsked.push(asked);
      return { items: mockTags, more: false };
    }
    mockKeys.push(String(headers?.[IDEMPOTENCY_HEADER]));
    const fate = mockFate.shift();
    if (fate === "known") throw new ApiError(409, "idempotency_write_done");
    const made = { id: mockTags.length + 1, label: (body as { name: string }).name };
    mockTags = [...mockTags, made];
    if (fate === "lost") throw new ApiError(0, "network");
    return made;
  },
}));

const Texts = withTexts();
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>
    <Texts>{children}</Texts>
  </QueryClientProvider>
);
const changes: (string[] | string | undefined)[] = [];

function Tags(relation: Partial<Relation> & { disabled?: boolean }) {
  const [value, setValue] = useState<LookupOption[]>([]);
  const change = (next: LookupOption[]) => {
    changes.push(next.map(({ label }) => label));
    setValue(next);
  };
  return (
    <Many2oneField
      space="acme"
      label="Étiquettes"
      kind="crm-tag"
      {...relation}
      multiple
      value={value}
      onChange={change}
    />
  );
}
const press = async (role: "button" | "checkbox" | "radio", name: string) =>
  fireEvent.press(await screen.findByRole(role, { name }));
const find = (text: string) => fireEvent.changeText(screen.getByLabelText("Rechercher"), text);

beforeEach(() => {
  mockTags = ["Fidèle", "Gros client"].map((label, index) => ({ id: index + 1, label }));
  for (const list of [mockAsked, mockKeys, changes, mockFate]) list.length = 0;
  queryClient.clear();
});

test("several are picked and taken back in one opening, from a table that is asked for once", async () => {
  render(<Tags preload />, { wrapper });
  await press("button", "Étiquettes, Ajouter");
  await press("checkbox", "Fidèle");
  await press("checkbox", "Gros client");
  await press("checkbox", "Fidèle");
  expect(changes).toEqual([["Fidèle"], ["Fidèle", "Gros client"], ["Gros client"]]);
  find("fid");
  await waitFor(() => expect(screen.queryByRole("checkbox", { name: "Gros client" })).toBeNull());
  expect(mockAsked).toEqual(["crm-tag?all=1"]);
});

test("a record whose creation was not answered is not created again, even after the sheet was closed", async () => {
  mockFate.push("lost", "known");
  render(<Tags create />, { wrapper });
  await press("button", "Étiquettes, Ajouter");
  find("Grossiste");
  await press("button", "Créer « Grossiste »");
  await waitFor(() => expect(mockKeys).toHaveLength(1));
  await press("button", "Fermer");
  await waitFor(() => expect(screen.queryByLabelText("Rechercher")).toBeNull());

  await press("button", "Étiquettes, Ajouter");
  find("Grossiste");
  await press("button", "Créer « Grossiste »");
  await waitFor(() => expect(mockKeys).toHaveLength(2));
  expect(mockKeys[1]).toBe(mockKeys[0]);
  await press("checkbox", "Grossiste"); // the list was read again
  expect(changes).toEqual([["Grossiste"]]);
});

test("a new record is picked at once; one that exists is not offered for creation", async () => {
  render(<Tags create />, { wrapper });
  await press("button", "Étiquettes, Ajouter");
  find("fidèle ");
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(screen.queryByRole("button", { name: /Créer/ })).toBeNull();
  find("fidele");
  await press("button", "Créer « fidele »");
  await waitFor(() => expect(changes).toEqual([["fidele"]]));
});

test("a field whose choices belong to something waits for it", () => {
  const province = {
    label: "Province",
    kind: "country-state",
    space: "acme",
    value: null,
    onChange: jest.fn(),
  } as const;
  const { rerender } = render(<Many2oneField {...province} parent={0} preload />, { wrapper });
  expect(screen.getByRole("button", { name: "Province, Choisir" })).toBeDisabled();
  expect(mockAsked).toEqual([]);
  rerender(<Many2oneField {...province} parent={3} preload />);
  expect(screen.getByRole("button", { name: "Province, Choisir" })).toBeEnabled();
  expect(mockAsked).toEqual(["country-state?all=1&parent=3"]);
});
