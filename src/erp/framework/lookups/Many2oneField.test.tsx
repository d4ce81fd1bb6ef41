import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { type ReactNode, useState } from "react";
import { IDEMPOTENCY_HEADER, type LookupOption } from "@/contract/fields";
import type { ApiOptions } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { queryClient } from "@/offline/queryClient";
import { withTexts } from "@/ui/testing/withTexts";
import { Many2oneField, type Relation } from "./Many2oneField";

let tags: LookupOption[] = [];
const fates: ("lost" | "known")[] = []; // of the next creations
let isReadable = true;
const asked: string[] = [];
const keys: unknown[] = [];
async function mockSpace(path: string, { method, body, headers }: ApiOptions = {}) {
  if (method !== "POST") {
    asked.push(path.replace("/erp/acme/lookup/", ""));
    if (!isReadable) throw new ApiError(0, "network");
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
/** Time for a pause in typing, then for an answer or a sheet's way out. What one brings about is drawn before the next. */
const settle = async () => {
  for (const milliseconds of [300, 300, 300]) await act(() => jest.advanceTimersByTimeAsync(milliseconds));
};
const press = (name: string, role: "button" | "checkbox" | "radio" = "button") => {
  fireEvent.press(screen.getAllByRole(role, { name })[0]!); // a toast comes after the sheet
  return settle();
};
const find = (text: string) => {
  fireEvent.changeText(screen.getByLabelText("Rechercher"), text);
  return settle();
};

beforeEach(() => {
  jest.useFakeTimers();
  tags = ["Fidèle", "Gros client"].map((label, index) => ({ id: index + 1, label }));
  for (const list of [asked, keys, changes, fates]) list.length = 0;
  queryClient.clear();
  isReadable = true;
});

test("several are picked and taken back in one opening, from a table that is asked for once", async () => {
  render(<Tags preload />, { wrapper });
  await press("Étiquettes, Ajouter");
  for (const name of ["Fidèle", "Gros client", "Fidèle"]) await press(name, "checkbox");
  expect(changes).toEqual([["Fidèle"], ["Fidèle", "Gros client"], ["Gros client"]]);
  await find("fid");
  expect(screen.getAllByRole("checkbox")).toHaveLength(1);
  expect(asked).toEqual(["crm-tag?all=1"]);
});

test("a record whose creation was not answered is not created again, even after the sheet was closed", async () => {
  fates.push("lost", "known");
  render(<Tags create />, { wrapper });
  for (const time of [1, 2]) {
    await press("Étiquettes, Ajouter");
    await find("Grossiste");
    isReadable = time === 2; // at first the network loses the list too
    await press("Créer « Grossiste »");
    if (time === 1) await press("Fermer");
  }
  expect(keys).toEqual([keys[0], keys[0]]);
  await press("Grossiste", "checkbox"); // the list was read again
  expect(changes).toEqual([["Grossiste"]]);
});

test("a record whose creation was not answered shows as soon as the list can be read", async () => {
  fates.push("lost");
  render(<Tags create />, { wrapper });
  await press("Étiquettes, Ajouter");
  await find("Grossiste");
  await press("Créer « Grossiste »");
  await press("Grossiste", "checkbox");
  expect(changes).toEqual([["Grossiste"]]);
});

test("a new record is picked at once; one that exists is not offered for creation", async () => {
  render(<Tags create />, { wrapper });
  await press("Étiquettes, Ajouter");
  await find("fidèle ");
  expect(screen.queryByRole("button", { name: /Créer/ })).toBeNull();
  await find("fidele");
  await press("Créer « fidele »");
  expect(changes).toEqual([["fidele"]]);
});

test("a field that is opened again to correct its choice begins a new search", async () => {
  const choose = jest.fn();
  render(<Many2oneField space="acme" label="Étiquette" kind="crm-tag" preload value={null} onChange={choose} />, {
    wrapper,
  });
  await press("Étiquette, Choisir");
  await find("fid");
  await press("Fidèle", "radio");
  expect(choose).toHaveBeenCalledWith(expect.objectContaining({ label: "Fidèle" }));
  await press("Étiquette, Choisir");
  expect(screen.getByLabelText("Rechercher").props.value).toBe("");
});

test("a field whose choices belong to something waits for it", async () => {
  const province = {
    label: "Province",
    kind: "country-state",
    space: "acme",
    value: null,
    onChange: jest.fn(),
  } as const;
  const { rerender } = render(<Many2oneField {...province} parent={0} preload />, { wrapper });
  expect(screen.getByRole("button", { name: "Province, Choisir" })).toBeDisabled();
  await settle();
  expect(asked).toEqual([]);
  rerender(<Many2oneField {...province} parent={3} preload />);
  await settle();
  expect(screen.getByRole("button", { name: "Province, Choisir" })).toBeEnabled();
  expect(asked).toEqual(["country-state?all=1&parent=3"]);
});
