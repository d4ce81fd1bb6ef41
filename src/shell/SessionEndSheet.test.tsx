import { render, screen } from "@testing-library/react-native";
import { withTexts } from "@/ui/testing/withTexts";
import { toast, toastQueue } from "@/ui/toast";
import { SessionEndSheet } from "./SessionEndSheet";

let mockStatus = "signedIn";
jest.mock("@/core/auth", () => ({ useAuth: () => ({ status: mockStatus }) }));
jest.mock("@/offline/sessionEndNotice", () => ({ useSessionEndNotice: () => null }));
jest.mock("@/offline/outbox/phoneOutbox", () => ({}));

test("a failure that stays until it is closed goes with the session", () => {
  render(<SessionEndSheet />, { wrapper: withTexts() });
  toast.show({ message: "Demande de congé", tone: "danger", stays: true });
  expect(toastQueue.get().toasts).toHaveLength(1);
  mockStatus = "signedOut";
  screen.rerender(<SessionEndSheet />);
  expect(toastQueue.get().toasts).toEqual([]);
});
