const NAME_MAX = 80; // letters; a phone's files have names of 255 bytes at most

/**
 * A name that any phone can keep. Names come from other people too: "..", say, would be a folder, and Android's files
 * refuse brackets. The end stays, as it tells the type.
 */
export function fileNameOf(name: string): string {
  const safe = name.replace(/[\\/:*?"<>|[\]^]+/g, "-").slice(-NAME_MAX);
  return /^[.\s]*$/.test(safe) ? "document" : safe;
}

/** A phone sends names percent-encoded, and so they would be listed: "Devis reçu.pdf" goes as "Devis-recu.pdf". */
export const sentName = (name: string): string =>
  name
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .replace(/[^\w.()-]+/g, "-");
