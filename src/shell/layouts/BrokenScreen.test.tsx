import { router } from "expo-router";
import { act, fireEvent, renderRouter, screen } from "expo-router/testing-library";
import { Text } from "react-native";
import { IntlProvider } from "use-intl";
import { MESSAGES } from "@/messages";
import { PlainStack } from "./PlainStack";

let isBroken = true;
function Home() {
  if (isBroken) throw new TypeError("undefined is not a function");
  return <Text>Bonjour</Text>;
}

test("a screen that fails while it is drawn can be tried again, and left", () => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  renderRouter({
    _layout: () => (
      <IntlProvider locale="fr" messages={MESSAGES.fr} timeZone="Africa/Kinshasa">
        <PlainStack />
      </IntlProvider>
    ),
    index: () => <Text>Début</Text>,
    accueil: Home,
  });
  act(() => router.push("/accueil"));
  expect(screen.getByText("L'opération n'a pas abouti. Réessayez dans un instant.")).toBeTruthy();

  isBroken = false;
  fireEvent.press(screen.getByRole("button", { name: "Réessayer" }));
  expect(screen.getByText("Bonjour")).toBeTruthy();

  isBroken = true;
  act(() => router.back());
  act(() => router.push("/accueil"));
  fireEvent.press(screen.getByRole("button", { name: "Retour" }));
  expect(screen.getByText("Début")).toBeTruthy();
});
