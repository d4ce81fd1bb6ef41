import { bound } from "./bound";

test.each([
  ["Reprendre « Devis 2 » ? Oui : un seul ; vite !", "Reprendre «~Devis 2~»~? Oui~: un seul~; vite~!"],
  ["Total : 12,50 $ à 08:30", "Total~: 12,50 $ à 08:30"],
  ["Really? Yes: one", "Really? Yes: one"],
  [
    ["Kivu", " : ", 3, null],
    ["Kivu", "~: ", 3, null],
  ],
])("%j breaks at no punctuation", (content, expected) => {
  expect(JSON.stringify(bound(content)).replaceAll("\u00a0", "~")).toBe(JSON.stringify(expected));
});
