import { fileNameOf, sentName } from "./fileName";

test.each([
  ["FAC/2024:001.pdf", "FAC-2024-001.pdf"],
  ["Bon de livraison <1>|?.pdf", "Bon de livraison -1-.pdf"],
  ["Devis [2]^.pdf", "Devis -2-.pdf"],
  ["..", "document"],
  ["", "document"],
  [`${"long ".repeat(60)}.jpg`, /^.{76}\.jpg$/],
])("%p becomes a file called %p", (name, expected) => {
  expect(fileNameOf(name)).toEqual(typeof expected === "string" ? expected : expect.stringMatching(expected));
});

test("a name travels as it is, so that it needs no encoding", () => {
  const sent = ["Devis reçu.pdf", "Facture n° 12 (2).pdf", "IMG_01-a.jpg"].map(sentName);
  expect(sent).toEqual(["Devis-recu.pdf", "Facture-n-12-(2).pdf", "IMG_01-a.jpg"]);
  expect(sent.map(encodeURIComponent)).toEqual(sent);
});
