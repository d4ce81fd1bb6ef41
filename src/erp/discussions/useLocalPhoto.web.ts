import { useEffect, useState } from "react";
import { files } from "@/core/device/files";

const isPrivate = (uri: string) => uri.startsWith("opfs:");

/** The browser draws no file of its private store by its name: it gets an address while it shows. */
export function useLocalPhoto(uri = ""): string | undefined {
  const [shown, setShown] = useState({ uri: "", address: "" });
  useEffect(() => {
    if (!isPrivate(uri)) return;
    let address = "";
    let isGone = false;
    const show = (bytes: Uint8Array<ArrayBuffer>) => {
      if (isGone) return;
      address = URL.createObjectURL(new Blob([bytes]));
      setShown({ uri, address });
    };
    files.bytes(uri).then(show, () => undefined); // sent meanwhile: the thread brings it
    return () => {
      isGone = true;
      URL.revokeObjectURL(address);
    };
  }, [uri]);
  if (!isPrivate(uri)) return uri || undefined;
  return shown.uri === uri ? shown.address : undefined;
}
