const encoder = new TextEncoder();

/** Bytes of a text as it is stored. */
export const utf8Length = (text: string): number => encoder.encode(text).length;

/** The published string hash of that name: 53 bits, so that a number holds it exactly. */
function cyrb53(text: string, seed: number): number {
  let h1 = 0xdeadbeef ^ seed;
  let h2 = 0x41c6ce57 ^ seed;
  for (let at = 0; at < text.length; at++) {
    const unit = text.charCodeAt(at);
    h1 = Math.imul(h1 ^ unit, 2654435761);
    h2 = Math.imul(h2 ^ unit, 1597334677);
  }
  h1 = Math.imul(h1 ^ (h1 >>> 16), 2246822507) ^ Math.imul(h2 ^ (h2 >>> 13), 3266489909);
  h2 = Math.imul(h2 ^ (h2 >>> 16), 2246822507) ^ Math.imul(h1 ^ (h1 >>> 13), 3266489909);
  return (h2 & 0x1fffff) * 2 ** 32 + (h1 >>> 0);
}

/** The name under which a query is stored. It serves as a file name, and tells a pinned query by its first letter. */
export const entryId = (queryHash: string, pinned = false): string =>
  (pinned ? "p" : "q") + cyrb53(queryHash, 1).toString(36) + cyrb53(queryHash, 2).toString(36);

export const isPinnedId = (id: string): boolean => id.startsWith("p");
