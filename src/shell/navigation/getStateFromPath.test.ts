import { getStateFromPath as amongAll } from "expo-router/build/fork/getStateFromPath";
import { getStateFromPath } from "./getStateFromPath";
import { inside, openApp, owner, routes } from "./testApp";

const ODD = [
  "",
  "/nulle/part",
  "/erp/kivu",
  "/erp/kivu/ventes/9/rien",
  "/erp/stock/contacts/nouveau?suite=/admin/tableau#compte", // other routes' words, where they mean nothing
  "//accueil/",
  "/erp/kivu/crm/%C3%A9%20x",
];

test.each([
  ["/erp/kivu/stock/articles/nouveau?code=a&code=b&nom=&c%6Fde=c#x", { code: "a", nom: "", "#": "x" }],
  ["/activite?space=kivu&activite=4", { space: "kivu", activite: "4" }],
])("%s gives each parameter as one text", async (address, params) => {
  await openApp("/", owner).shown("/accueil");
  let state = getStateFromPath(address, inside.linking!.config);
  while (state?.routes.at(-1)?.state) state = state.routes.at(-1)!.state;
  expect(state?.routes.at(-1)?.params).toMatchObject(params);
});

test("each address opens what it would if the router looked at all routes", async () => {
  await openApp("/", owner).shown("/accueil");
  const { config } = inside.linking!;
  const spelt = routes.map((route) => `/${route}`.replace(/\[\w+\]/g, "7").replace(/(index|_layout)$/, ""));
  const plain = spelt.map((address) => address.replace(/\(\w+\)\//g, ""));
  for (const from of [[], ["(app)", "(tabs)", "(compte)", "compte"], ["admin", "(tabs)", "tableau"]])
    for (const address of [...spelt, ...plain, ...ODD])
      expect([address, getStateFromPath(address, config, from)]).toEqual([address, amongAll(address, config, from)]);
});
