import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { NavigationContext } from "expo-router/react-navigation";
import type { AdminIncidentDetail } from "@/contract/admin";
import type { IncidentStatus } from "@/contract/incidents";
import { ApiError } from "@/core/apiError";
import { withTexts } from "@/ui/testing/withTexts";
import { toastQueue } from "@/ui/toast";
import { TeamReply } from "./TeamReply";

const mockWrite = jest.fn();
const mockUpload = jest.fn();
const mockPick = jest.fn();
jest.mock("@/offline/outbox/phoneOutbox", () => ({ offlineWrite: (request: object) => mockWrite(request) }));
jest.mock("@/offline/outbox/useOutbox", () => ({ useIntentKeys: () => undefined }));
jest.mock("@/core/api", () => ({ ...jest.requireActual("@/core/api"), upload: () => mockUpload() }));
jest.mock("@/core/device/pickPhoto", () => ({ pickPhoto: () => mockPick() }));

let isInFront = true;
const client = new QueryClient({ defaultOptions: { mutations: { gcTime: Infinity } } });
const replyTo = (status: IncidentStatus) => (
  <QueryClientProvider client={client}>
    <NavigationContext value={{ isFocused: () => isInFront } as never}>
      <TeamReply incident={{ id: "i1", status, reference: "INC-7" } as AdminIncidentDetail} />
    </NavigationContext>
  </QueryClientProvider>
);
const button = (name: string) => screen.getByRole("button", { name });
const press = (name: string) => act(async () => void fireEvent.press(button(name)));
const told = () => [...toastQueue.get().toasts].sort((one, other) => other.id - one.id)[0]?.message; // the latest

beforeEach(() => {
  let count = 0;
  mockPick.mockImplementation(async () => ({ uri: `file:///${++count}.jpg` }));
  render(replyTo("in_progress"), { wrapper: withTexts() });
});

test("a reply whose answer was lost is the same request again, although its status has arrived meanwhile", async () => {
  mockWrite.mockRejectedValueOnce(new ApiError(0, "network")).mockResolvedValueOnce({ status: "saved" });
  fireEvent.changeText(screen.getByPlaceholderText(/./), "C'est réparé.");
  fireEvent.press(screen.getByText("Résolu"));
  await press("Envoyer");
  await screen.findByText(/ne répond pas/);
  screen.rerender(replyTo("resolved"));
  await waitFor(() => expect(button("Envoyer")).toBeEnabled());
  await press("Envoyer");
  await waitFor(() => expect(told()).toBe("Message envoyé"));
  const [first, second] = mockWrite.mock.calls;
  expect(first[0].body).toEqual({ body: "C'est réparé.", attachments: [], status: "resolved" });
  expect(second).toEqual(first);
});

test("a reply that fails once its screen was left says to which incident", async () => {
  let fail = (_: unknown) => {};
  mockWrite.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)));
  fireEvent.changeText(screen.getByPlaceholderText(/./), "C'est réparé.");
  await press("Envoyer");
  isInFront = false;
  screen.unmount();
  await act(async () => fail(new ApiError(0, "network")));
  expect(told()).toMatch(/^INC-7 · .*ne répond pas/);
  isInFront = true;
});

test("a photo on its way holds one of the six places and the reply back, until it fails", async () => {
  for (const id of "abcde") {
    mockUpload.mockResolvedValueOnce({ id });
    await press("Choisir une capture");
  }
  let fail = (_: unknown) => {};
  mockUpload.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)));
  await press("Prendre une photo");
  expect(button("Choisir une capture")).toBeDisabled();
  expect(button("Envoyer")).toBeDisabled();
  await act(async () => fail(new ApiError(0, "network")));
  expect(told()).toMatch(/^La capture n'a pas pu partir/);
  expect(button("Choisir une capture")).toBeEnabled();
  expect(button("Envoyer")).toBeEnabled();
});

test("a photo that is being made smaller holds the reply back, unless the person gives it up", async () => {
  let pick = (_: unknown) => {};
  mockPick.mockReturnValueOnce(new Promise((done) => (pick = done)));
  fireEvent.changeText(screen.getByPlaceholderText(/./), "Voici la capture.");
  await press("Choisir une capture");
  expect(button("Envoyer")).toBeDisabled();
  await act(async () => pick(null));
  expect(button("Envoyer")).toBeEnabled();
});

test("a refused camera is not taken for a network failure", async () => {
  mockPick.mockRejectedValueOnce(new ApiError(0, "camera_denied"));
  await press("Prendre une photo");
  expect(told()).toMatch(/réglages/i);
});
