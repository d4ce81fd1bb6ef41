const NAME_MAX = 80; // letters; a phone's files have names of 255 bytes at most

/**
 * A name that any phone can keep. Names come from other people too: "..", say, would be a folder, and Android's files
 * refuse brackets. The end stays, as it tells the type.
 */
export function fileNameOf(name: string): string {
  const end = name.replace(/[\\/:*?"<>|[\]^]+/g, "-").slice(-NAME_MAX);
  const safe = end.replace(/^[\uDC00-\uDFFF]/, ""); // the second half of a sign that was cut in two
  return /^[.\s]*$/.test(safe) ? "document" : safe;
}
