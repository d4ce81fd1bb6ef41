import { queuedReports } from "./queuedReports";

test("the reports among the writes that wait", () => {
  const write = (path: string, body?: object) => ({
    ...{ id: path, path, body, label: "Incident : caisse" },
    phase: "waiting" as const,
  });
  const items = [
    write("/spaces/a/incidents", { title: "La caisse" }),
    write("/spaces/b/incidents/"),
    write("/spaces/a/incidents/7", { title: "x" }),
    write("/spaces/a/app-requests", { title: "x" }),
  ];
  const titles = (only?: string) =>
    queuedReports(items, [{ id: "a", subdomain: "atelier" }], only).map(({ title, subdomain }) => [title, subdomain]);
  expect(titles()).toEqual([
    ["La caisse", "atelier"],
    ["Incident : caisse", undefined],
  ]);
  expect(titles("a")).toHaveLength(1);
});
