import { QueryClientProvider, useQuery } from "@tanstack/react-query";
import { router } from "expo-router";
import { act, fireEvent, renderRouter, screen, waitFor } from "expo-router/testing-library";
import { Text } from "react-native";
import { IntlProvider } from "use-intl";
import { ApiError } from "@/core/apiError";
import { MESSAGES } from "@/messages";
import { queryClient } from "@/offline/queryClient";
import { read } from "@/offline/reads";
import { PlainStack } from "./PlainStack";

const mockApi = jest.fn();
jest.mock("@/core/api", () => ({ ...jest.requireActual("@/core/api"), api: () => mockApi() }));

let isBroken = true;
function Home() {
  if (isBroken) throw new TypeError("undefined is not a function");
  return <Text>Bonjour</Text>;
}

test("a screen that fails while it is drawn can be tried again, and left", async () => {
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
  expect(await screen.findByText("Bonjour")).toBeTruthy();

  isBroken = true;
  act(() => router.back());
  act(() => router.push("/accueil"));
  fireEvent.press(screen.getByRole("button", { name: "Retour" }));
  expect(screen.getByText("Début")).toBeTruthy();
});

function People() {
  const { data } = useQuery(read<{ people: string[] }>(["people"], "/people"));
  return <Text>{data?.people.join()}</Text>;
}

test("an answer that can't be drawn is read again", async () => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  queryClient.setQueryData(["people"], { people: null });
  mockApi.mockRejectedValueOnce(new ApiError(403, "access_denied")).mockResolvedValueOnce({ people: ["Aline", "Bea"] });
  renderRouter({
    _layout: () => (
      <QueryClientProvider client={queryClient}>
        <IntlProvider locale="fr" messages={MESSAGES.fr} timeZone="Africa/Kinshasa">
          <PlainStack />
        </IntlProvider>
      </QueryClientProvider>
    ),
    index: People,
  });
  const retry = () => fireEvent.press(screen.getByRole("button", { name: "Réessayer" }));
  retry();
  await waitFor(() => expect(mockApi).toHaveBeenCalledTimes(1));
  await screen.findByRole("button", { name: "Réessayer" });
  retry();
  await screen.findByText("Aline,Bea");
});
