import { avatarShape, paletteIndex } from "./Avatar";
import { initials } from "./initials";
import { fonts } from "./theme";

test.each([
  ["Espérance Kabongo", "EK"],
  ["Jean-Pierre Ilunga", "JP"],
  ["Brasserie des Volcans", "BV"],
  ["de la Tour", "T"],
  ["L'étoile", "É"],
  ["Marché & Fils", "MF"],
  ["3 Frères", "3F"],
  ["𝒜lpha", "𝒜"],
  ["   ", "?"],
])("%s has the initials %s", (name, expected) => {
  expect(initials(name)).toBe(expected);
});

test("a name has one colour for good", () => {
  expect(["abc", "abcdefg", ""].map(paletteIndex)).toEqual([4, 1, 0]);
});

test.each([
  [28, false, 14, 12, 16, fonts.bodySemibold],
  [44, false, 22, 18, 22, fonts.bodySemibold],
  [32, true, 9, 12, 16, fonts.bodySemibold],
  [36, true, 10, 12, 18, fonts.display],
  [64, true, 18, 22, 32, fonts.display],
])("size %d, square: %s", (size, square, borderRadius, fontSize, lineHeight, fontFamily) => {
  expect(avatarShape(size, square)).toEqual({ borderRadius, fontSize, lineHeight, fontFamily });
});
