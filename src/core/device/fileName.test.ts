import { fileNameOf } from "./fileName";

test.each([
  ["FAC/2024:001.pdf", "FAC-2024-001.pdf"],
  ["Bon de livraison <1>|?.pdf", "Bon de livraison -1-.pdf"],
  ["Devis [2]^.pdf", "Devis -2-.pdf"],
  ["..", "document"],
  ["", "document"],
  [`${"long ".repeat(60)}.jpg`, /^.{76}\.jpg$/],
  [`👍${"x".repeat(75)}.jpg`, /^x{75}\.jpg$/],
])("%p becomes a file called %p", (name, expected) => {
  expect(fileNameOf(name)).toEqual(typeof expected === "string" ? expected : expect.stringMatching(expected));
});
