import { foldText } from "@/core/foldText";

/** A thing's text as searches compare it. Folding costs a phone far more than searching, so each thing is folded once. */
export function foldedOnce<Thing extends object>(textOf: (thing: Thing) => string): (thing: Thing) => string {
  const held = new WeakMap<Thing, string>();
  return (thing) => {
    const known = held.get(thing) ?? foldText(textOf(thing));
    held.set(thing, known);
    return known;
  };
}
