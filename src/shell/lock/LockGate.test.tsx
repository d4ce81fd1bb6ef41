import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { AppState, Text } from "react-native";
import { IntlProvider } from "use-intl";
import type { PhoneAnswer } from "@/core/device/phoneLock";
import { secureStorage } from "@/core/device/secure";
import { MESSAGES } from "@/messages";
import { Sheet } from "@/ui/Sheet";
import { LockGate } from "./LockGate";
import { onAppStateChange, RELOCK_AFTER_MS } from "./lock";

const mockAsk = jest.fn<Promise<PhoneAnswer>, []>();
jest.mock("@/core/device/phoneLock", () => ({ phoneLock: { isSet: async () => true, ask: () => mockAsk() } }));
jest.mock("@/core/auth", () => ({ useAuth: () => ({ status: "signedIn" }), onSignOut: () => {} }));
jest.mock("@/shell/SignOutNote", () => ({ SignOutNote: () => null }));

const settled = () => act(async () => {});

const press = async (name: string) => {
  fireEvent.press(screen.getByRole("button", { name }));
  await settled();
};

test("whoever looks at a locked app is asked once, then waits for the button", async () => {
  await secureStorage.set("tembra.lock", "1");
  AppState.currentState = "active";
  mockAsk.mockResolvedValue("cancel");
  render(
    <IntlProvider locale="fr" messages={MESSAGES.fr} timeZone="Africa/Kinshasa">
      <LockGate>
        <Text>Ventes du jour</Text>
        <Sheet visible title="Rappeler Aline" onClose={() => {}} />
      </LockGate>
    </IntlProvider>,
  );
  await settled();
  expect(mockAsk).toHaveBeenCalledTimes(1);
  expect(screen.getByText("Tembra est verrouillé")).toBeTruthy();
  expect(screen.queryByText("Ventes du jour")).toBeNull(); // hidden, but still there
  expect(screen.queryByText("Rappeler Aline", { includeHiddenElements: true })).toBeNull();

  mockAsk.mockResolvedValue("lockout");
  await press("Déverrouiller");
  expect(screen.getByText("Trop d'essais : utilisez le code du téléphone.")).toBeTruthy();
  mockAsk.mockResolvedValue("success");
  await press("Déverrouiller");
  expect(screen.getByText("Ventes du jour")).toBeTruthy();
  expect(screen.getByText("Rappeler Aline")).toBeTruthy();
  expect(mockAsk).toHaveBeenCalledTimes(3);

  // Away for long, and back behind a panel of the phone: nobody is asked before they touch the app.
  act(() => onAppStateChange("background"));
  jest.spyOn(Date, "now").mockReturnValue(Date.now() + RELOCK_AFTER_MS);
  AppState.currentState = "inactive";
  act(() => onAppStateChange("active"));
  AppState.currentState = "active";
  mockAsk.mockResolvedValue("cancel");
  await press("Déverrouiller");
  expect(mockAsk).toHaveBeenCalledTimes(4);
});
