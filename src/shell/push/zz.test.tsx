import { act } from "@testing-library/react-native";
import { router } from "expo-router";
import { aSpace, inside, openApp, owner } from "@/shell/navigation/testApp";
import { openFromOutside, popTabToRoot } from "@/shell/navigation/tabs";
const wait = (ms: number) => act(() => new Promise<void>((d) => setTimeout(d, ms)));
test.each([["same tick"], ["microtask"], ["later"]])("%s", async (how) => {
  const { shown } = openApp("/", { ...owner, spaces: [aSpace("kivu"), aSpace("goma")] });
  await shown("/accueil");
  act(() => router.push("/erp/kivu/ventes"));
  await shown("/erp/kivu/ventes");
  await act(async () => {
    popTabToRoot("applis");
    if (how === "microtask") await null;
    if (how === "later") await new Promise((d) => setTimeout(d, 50));
    openFromOutside("/erp/goma/ventes");
  });
  await wait(100);
  await shown("/erp/goma/ventes");
});
