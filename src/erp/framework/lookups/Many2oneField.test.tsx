import { QueryClientProvider } from "@tanstack/react-query";
import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { type ReactNode, useState } from "react";
import { IDEMPOTENCY_HEADER, type LookupOption } from "@/contract/fields";
import type { ApiOptions } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { queryClient } from "@/offline/queryClient";
import { withTexts } from "@/ui/testing/withTexts";
import { Many2oneField, type Relation } from "./Many2oneField";

let tags: LookupOption[] = [];
const fates: ("lost" | "known")[] = []; // of the next creations
const asked: string[] = [];
const keys: unknown[] = [];
async function mockSpace(path: string, { method, body, headers }: ApiOptions = {}) {
  if (method !== "POST") {
    asked.push(path.replace("/erp/acme/lookup/", ""));
    return { items: tags, more: false };
  }
  keys.push((headers as Record<string, string>)[IDEMPOTENCY_HEADER]);
  const fate = fates.shift();
  if (fate === "known") throw new ApiError(409, "idempotency_write_done");
  const made = { id: tags.length + 1, label: (body as { name: string }).name };
  tags = [...tags, made];
  if (fate === "lost") throw new ApiError(0, "network");
  return made;
}
jest.mock("@/core/api", () => ({
  ...jest.requireActual("@/core/api"),
  api: (path: string, options?: ApiOptions) => mockSpace(path, options),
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
  fireEvent.press((await screen.findAllByRole(role, { name }))[0]!); // a toast comes after the sheet
const find = (text: string) => fireEvent.changeText(screen.getByLabelText("Rechercher"), text);

beforeEach(() => {
  tags = ["Fidèle", "Gros client"].map((label, index) => ({ id: index + 1, label }));
  for (const list of [asked, keys, changes, fates]) list.length = 0;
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
  expect(asked).toEqual(["crm-tag?all=1"]);
});

test("a record whose creation was not answered is not created again, even after the sheet was closed", async () => {
  fates.push("lost", "known");
  render(<Tags create />, { wrapper });
  await press("button", "Étiquettes, Ajouter");
  find("Grossiste");
  await press("button", "Créer « Grossiste »");
  await waitFor(() => expect(keys).toHaveLength(1));
  await press("button", "Fermer");
  await waitFor(() => expect(screen.queryByLabelText("Rechercher")).toBeNull());

  await press("button", "Étiquettes, Ajouter");
  find("Grossiste");
  await press("button", "Créer « Grossiste »");
  await waitFor(() => expect(keys).toHaveLength(2));
  expect(keys[1]).toBe(keys[0]);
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
  expect(asked).toEqual([]);
  rerender(<Many2oneField {...province} parent={3} preload />);
  expect(screen.getByRole("button", { name: "Province, Choisir" })).toBeEnabled();
  expect(asked).toEqual(["country-state?all=1&parent=3"]);
});
