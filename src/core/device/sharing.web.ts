import { files } from "./files";
import type { ShareOptions } from "./sharing";

/** A browser has no share sheet that can be relied on: it saves the file. */
export const sharing = {
  isAvailable: async (): Promise<boolean> => true,
  async open(uri: string, { type }: ShareOptions): Promise<void> {
    const link = document.createElement("a");
    link.href = URL.createObjectURL(new Blob([await files.bytes(uri)], { type }));
    link.download = uri.slice(uri.lastIndexOf("/") + 1);
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000); // the browser may still read it
  },
};
