import { type Href, router, Stack } from "expo-router";
import { act, renderRouter } from "expo-router/testing-library";
import { type Asked, useAsker } from "./useAsker";

let mockSession = {};
jest.mock("@/core/auth/auth", () => ({ sessions: { current: () => mockSession } }));

let asked: Asked;
function Form() {
  const asker = useAsker();
  asked ??= asker();
  return null;
}

const done = jest.fn();
const answer = () => asked.whenInFront(done);
const cover = () => router.push("/other" as Href);
const back = () => router.back();
const close = () => router.replace("/");
const signOut = () => {
  mockSession = {};
};

test.each([
  ["at once on its own screen", [answer], true],
  ["not under another screen", [cover, answer], false],
  ["when the person comes back to it", [cover, answer, back], true],
  ["never once the screen is closed", [close, answer, cover, back], false],
  ["never for the next person", [signOut, answer], false],
  ["never for the next person on that screen", [cover, answer, signOut, back], false],
])("a late answer moves on %s", (_, steps, isMoved) => {
  renderRouter({ _layout: () => <Stack />, index: () => null, other: () => null, form: Form });
  act(() => router.push("/form" as Href));
  done.mockClear();
  for (const step of steps) act(step);
  expect(done).toHaveBeenCalledTimes(isMoved ? 1 : 0);
  asked = undefined as never;
});
