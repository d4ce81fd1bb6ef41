import type * as Linking from "expo-linking";
import { act } from "expo-router/testing-library";

let tellLink = (_link: { url: string }) => {};
jest
  .spyOn(jest.requireActual<typeof Linking>("expo-linking"), "addEventListener")
  .mockImplementation((_type, listener) => {
    tellLink = listener;
    return { remove() {} } as ReturnType<typeof Linking.addEventListener>;
  });

/** A link from outside, while the app runs. */
export const receiveLink = (url: string) => act(async () => tellLink({ url }));
