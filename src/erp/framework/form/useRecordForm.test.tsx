import { QueryObserver } from "@tanstack/react-query";
import { act, renderHook } from "@testing-library/react-native";
import { NavigationContext } from "expo-router/react-navigation";
import type { ReactNode } from "react";
import type { ScrollView, View } from "react-native";
import { IntlProvider } from "use-intl";
import { z } from "zod";
import { email, text } from "@/contract/fields";
import { ApiError } from "@/core/apiError";
import { MESSAGES } from "@/messages";
import { queryClient } from "@/offline/queryClient";
import { toastQueue } from "@/ui/toast";
import { useRecordForm } from "./useRecordForm";

let mockAnswer: () => unknown;
let mockSession = {};
let mockWaiting: { path: string }[] = [];
const mockSent: unknown[] = [];
jest.mock("@/offline/outbox/phoneOutbox", () => ({
  snapshot: { useValue: (select: (outbox: object) => unknown) => select({ pending: mockWaiting, outgoing: [] }) },
  noteWrite: async () => undefined,
  offlineWrite: async ({ body }: { body: unknown }) => {
    mockSent.push(body);
    return mockAnswer();
  },
}));
jest.mock("@/offline/delivered", () => ({ useLacking: () => [] }));
jest.mock("@/core/auth/auth", () => ({ sessions: { current: () => mockSession }, onSignOut: () => undefined }));
jest.mock("expo-router", () => ({ useNavigation: () => ({ addListener: () => () => undefined }) }));

const { errors, app } = MESSAGES.fr;
const wrapper = ({ children }: { children: ReactNode }) => (
  <IntlProvider locale="fr" messages={MESSAGES.fr} timeZone="Africa/Kinshasa">
    <NavigationContext value={{ isFocused: () => isInFront } as never}>{children}</NavigationContext>
  </IntlProvider>
);
let isInFront = true;
const onSaved = jest.fn();
function contactForm(drawn: ("name" | "email")[] = ["name", "email"]) {
  const { result } = renderHook(
    () =>
      useRecordForm({
        schema: z.object({ name: text(120, 2, "name_required"), email }),
        initial: { name: "Ets Zawadi", email: "" },
        mode: "edit",
        network: "queue",
        request: (body) => ({ method: "PATCH", path: "/erp/kivu/contacts/7", body }),
        label: ({ name }) => name,
        invalidate: [["erp", "kivu", "contacts", "detail", 7]],
        onSaved,
      }),
    { wrapper },
  );
  for (const name of drawn) result.current.anchor(name).ref({} as View);
  return result;
}
const told = () => toastQueue.get().toasts.map(({ message }) => message);

beforeEach(() => {
  isInFront = true;
  mockSent.length = 0;
  mockWaiting = [];
  mockAnswer = () => ({ status: "sent", data: { id: 7 } });
  onSaved.mockClear();
  toastQueue.set({ toasts: [] });
});

afterAll(() => queryClient.clear()); // its timers would keep the run alive

const refused = (code: string, message?: string, details?: unknown) => () => {
  throw new ApiError(422, code, message, details);
};
type Outcome = { told?: string[]; saved?: string; refusal?: string; changed?: true; errors?: object };
test.each<[string, () => unknown, Outcome]>([
  ["sent", () => ({ status: "sent", data: {} }), { told: [app.form.record.saved], saved: "sent" }],
  ["sent before", () => ({ status: "saved" }), { told: [errors.idempotency_write_done], saved: "saved" }],
  ["kept for later", () => ({ status: "queued" }), { told: [app.form.record.queued], saved: "queued" }],
  ["changed by somebody else", refused("erp_record_changed"), { changed: true }],
  ["refused by the ERP", refused("odoo_user_error", "Le NIF est déjà pris."), { refusal: "Le NIF est déjà pris." }],
  [
    "a field refused",
    refused("validation_failed", "", [{ path: "email", message: "email_invalid" }, { path: "writeDate" }]),
    { errors: { email: errors.email_invalid } },
  ],
  ["no field of this form", refused("validation_failed", "", [{ path: "x" }]), { told: [errors.validation_failed] }],
  ["no right", refused("odoo_access_denied"), { told: [errors.odoo_access_denied] }],
])("%s: what the form shows", async (_, answer, expected) => {
  mockAnswer = answer;
  const form = contactForm();
  await act(() => form.current.submit());
  const { errors: shown, view } = form.current;
  expect({ told: told(), saved: onSaved.mock.lastCall?.[0].status, errors: shown, ...view }).toMatchObject({
    told: [],
    saved: undefined,
    refusal: undefined,
    changed: false,
    errors: {},
    ...expected,
  });
});

test("what breaks a rule shows at its field and isn't sent; a save is made once until something changes", async () => {
  const form = contactForm();
  act(() => form.current.set("name", " Z "));
  await act(() => form.current.submit());
  expect([mockSent, form.current.errors]).toEqual([[], { name: errors.name_required }]);

  act(() => form.current.set("name", " Zawadi "));
  await act(() => form.current.submit());
  await act(() => form.current.submit());
  expect(mockSent).toEqual([{ name: "Zawadi", email: "" }]);
  act(() => form.current.set("email", "zawadi@exemple.cd"));
  await act(() => form.current.submit());
  expect(mockSent).toHaveLength(2);
});

test("an empty form shows the uppermost of its errors, whatever the order of the rules", async () => {
  const form = contactForm([]);
  const tops = { name: 300, email: 80 };
  for (const [name, top] of Object.entries(tops))
    form.current
      .anchor(name as "name")
      .ref({ measureLayout: (_: View, tell: (x: number, y: number) => void) => tell(0, top) } as View);
  const scrollTo = jest.fn();
  form.current.view.body.ref({} as View);
  form.current.view.scrollRef.current = { scrollTo } as unknown as ScrollView;
  act(() => {
    form.current.set("name", "");
    form.current.set("email", "zawadi");
  });
  await act(() => form.current.submit());
  expect(scrollTo.mock.lastCall).toMatchObject([{ y: 64 }]);
});

test("what is refused of a field that isn't shown is told all the same", async () => {
  const form = contactForm(["name"]);
  mockAnswer = refused("validation_failed", "", [{ path: "email", message: "email_invalid" }]);
  await act(() => form.current.submit());
  expect(told()).toEqual([errors.email_invalid]);
  toastQueue.set({ toasts: [] });
  act(() => form.current.set("email", "zawadi"));
  await act(() => form.current.submit());
  expect(told()).toEqual([errors.email_invalid]);
});

test("nothing is saved over a change that waits", async () => {
  mockWaiting = [{ path: "/erp/kivu/contacts/7/photo" }];
  const form = contactForm();
  await act(() => form.current.submit());
  expect([form.current.pending, mockSent]).toEqual([true, []]);
});

function newContact() {
  const options = {
    schema: z.object({ name: z.string() }),
    initial: { name: "Ets Zawadi" },
    mode: "create" as const,
    network: "required" as const,
    request: (body: { name: string }) => ({ method: "POST", path: "/erp/kivu/contacts", body }),
    label: ({ name }: { name: string }) => name,
    invalidate: [["contacts"]],
    onSaved,
  };
  return renderHook(() => useRecordForm(options), { wrapper });
}

test("something new is there with its answer, however long what it makes stale is in coming", async () => {
  const queryFn = jest
    .fn()
    .mockResolvedValueOnce([])
    .mockReturnValue(new Promise(() => undefined));
  const list = new QueryObserver(queryClient, { queryKey: ["contacts"], queryFn });
  const stop = list.subscribe(() => undefined);
  await act(async () => {});
  const { result } = newContact();
  await act(async () => void result.current.submit());
  expect(onSaved).toHaveBeenCalledTimes(1);
  expect(queryFn).toHaveBeenCalledTimes(2);
  stop();
});

test.each([
  ["applied", () => ({ status: "sent", data: {} }), app.form.record.saved, false],
  ["without an answer", refused("network"), `Ets Zawadi · ${errors.idempotency_write_unknown}`, true],
  ["refused", refused("odoo_access_denied"), `Ets Zawadi · ${errors.odoo_access_denied}`, true],
])("whoever leaves a form that is being sent reads so, and what became of it: %s", async (_, answer, text, stays) => {
  let arrive = () => {};
  mockAnswer = () => new Promise<void>((done) => (arrive = done)).then(answer);
  const { result, unmount } = newContact();
  await act(async () => void result.current.submit());
  expect(told()).toEqual([]);
  isInFront = false;
  unmount();
  expect(told()).toEqual([`Ets Zawadi · ${app.form.record.sendingNow}`]);
  await act(async () => arrive());
  expect([told(), !!toastQueue.get().toasts[0]?.stays]).toEqual([[text], stays]);
});

test("what had no answer may be in the space: the question on leaving says so", async () => {
  const { result } = newContact();
  mockAnswer = refused("network");
  act(() => result.current.set("name", "Ets Kavira"));
  await act(() => result.current.submit());
  expect(result.current.view.unanswered).toBe(true);
  mockAnswer = refused("odoo_access_denied");
  await act(() => result.current.submit());
  expect(result.current.view.unanswered).toBe(false);
});

test("an answer that comes after the sign-out is nobody else's", async () => {
  const form = contactForm();
  for (const answer of [() => ({ status: "sent", data: { id: 7 } }), refused("erp_forbidden")]) {
    mockAnswer = () => {
      mockSession = {};
      return answer();
    };
    await act(() => form.current.submit());
  }
  expect([told(), onSaved.mock.calls]).toEqual([[], []]);
});
