import { act, fireEvent, render, screen } from "@testing-library/react-native";
import type { Principal, SpaceSummary } from "@/contract/mobile";
import { type AppMode, CurrentSpaceProvider } from "@/core/currentSpace";
import type { PhoneAnswer } from "@/core/device/phoneLock";
import { observable } from "@/core/observable";
import * as phoneOutbox from "@/offline/outbox/phoneOutbox";
import { aNote } from "@/offline/outbox/testing/aPhone";
import { loadLock, refreshAvailability } from "@/shell/lock/lock";
import { withTexts } from "@/ui/testing/withTexts";
import { toastQueue } from "@/ui/toast";
import { AccountSettings } from "./AccountSettings";
import { setUnsoldCartCount } from "./unsoldCarts";

const mockAuth = { status: "signedIn", principal: null as Principal | null, principalKey: "aline", signOut: jest.fn() };
jest.mock("@/core/auth/AuthProvider", () => ({ useAuth: () => mockAuth }));
const mockNetwork = observable({ online: true });
jest.mock("@/offline/connectivity", () => ({
  ...jest.requireActual("@/offline/connectivity"),
  useConnectivity: () => mockNetwork.useValue((state) => state),
}));
const mockPhone = { isSet: jest.fn(async () => true), ask: jest.fn<Promise<PhoneAnswer>, []>() };
jest.mock("@/core/device/phoneLock", () => ({
  phoneLock: { isSet: () => mockPhone.isSet(), ask: () => mockPhone.ask() },
}));

const aSpace = (subdomain: string) =>
  ({ id: subdomain, subdomain, companyName: subdomain, status: "active" }) as SpaceSummary;
const employee: Principal = { kind: "space_user", name: "Aline", login: "aline", space: aSpace("kivu") };
const anAccount = (spaces: string[], role?: string) =>
  ({
    kind: "account",
    name: "Bea",
    email: "bea@kivu.cd",
    isTeam: !!role,
    roles: role ? [role] : [],
    spaces: spaces.map(aSpace),
  }) as unknown as Principal;

async function open(principal: Principal, mode: AppMode = "space") {
  mockAuth.principal = principal;
  render(
    <CurrentSpaceProvider>
      <AccountSettings mode={mode} />
    </CurrentSpaceProvider>,
    { wrapper: withTexts() },
  );
  await screen.findByText("Session");
  await act(async () => {});
}

const push = /^Notifications du téléphone/;
test.each([
  [employee, "space", "Employé", [/^Langue/, push, "Se déconnecter"]],
  [anAccount([]), "space", "Propriétaire", [/^Langue/, push, "Se déconnecter"]],
  [anAccount(["kivu"]), "space", "Propriétaire", [/^Langue/, push, "Se déconnecter"]],
  [anAccount(["kivu", "goma"]), "space", "Propriétaire", [/^kivu/, /^Langue/, push, "Se déconnecter"]],
  [
    anAccount(["kivu"], "tembra_support"),
    "space",
    "Équipe Tembra · Support",
    [/^Passer au back-office/, /^Langue/, push, "Se déconnecter"],
  ],
  [
    anAccount(["kivu", "goma"], "tembra_admin"),
    "team",
    "Équipe Tembra · Administrateur",
    [/^Revenir à mes espaces/, /^Langue/, "Se déconnecter"],
  ],
  [anAccount([], "tembra_admin"), "team", "Équipe Tembra · Administrateur", [/^Langue/, "Se déconnecter"]],
] as const)("each person finds what is theirs to do (%#)", async (principal, mode, role, buttons) => {
  await open(principal, mode);
  expect(screen.getByText(role)).toBeOnTheScreen();
  const labels = screen.getAllByRole("button").map(({ props }) => props.accessibilityLabel);
  expect(labels).toEqual(buttons.map((name) => (typeof name === "string" ? name : expect.stringMatching(name))));
});

test("the lock's switch follows what the phone answered", async () => {
  await loadLock(false);
  await open(employee);
  const lock = () => screen.getByRole("switch");
  const press = async () => {
    fireEvent.press(lock());
    fireEvent.press(lock());
    await act(async () => {});
  };
  const told = () => toastQueue.get().toasts.map(({ message }) => message);

  mockPhone.ask.mockResolvedValue("cancel");
  await press();
  expect(mockPhone.ask).toHaveBeenCalledTimes(1);
  expect(lock()).not.toBeChecked();
  expect(told()).toEqual(["Le verrou n'a pas pu être activé."]);

  mockPhone.ask.mockResolvedValue("success");
  await press();
  expect(lock()).toBeChecked();

  mockPhone.isSet.mockResolvedValue(false);
  await act(refreshAvailability);
  await press();
  expect(told()).toEqual(["Ce téléphone n'a ni empreinte, ni visage, ni code enregistré."]);
});

test("the sign-out names what it takes: a sale's cart, a write on its way, a refused one, and without a network the way back in", async () => {
  setUnsoldCartCount(async (person) => (person === "aline" ? 1 : 0));
  jest.spyOn(phoneOutbox, "countDirect").mockReturnValue(1);
  phoneOutbox.snapshot.set({ ...phoneOutbox.getOutbox(), failed: [aNote({ failedAt: 1 })] });
  await open(employee);
  await act(async () => void fireEvent.press(screen.getByRole("button", { name: "Se déconnecter" })));
  expect(screen.queryByText(/Sans réseau/)).toBeNull();
  act(() => mockNetwork.set({ online: false }));
  expect(screen.getByText(/Sans réseau, personne ne pourra se reconnecter sur ce téléphone\.$/)).toBeOnTheScreen();
  expect(screen.getByText(/Une vente de la caisse n'est pas enregistrée : son panier sera effacé\./)).toBeOnTheScreen();
  expect(screen.getByText(/2 envois n'ont pas encore abouti : ils seront perdus\./)).toBeOnTheScreen();
});
