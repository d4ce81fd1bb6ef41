import { useState } from "react";
import { type PickedPhoto, pickPhoto } from "@/core/device/pickPhoto";
import { useErrorText } from "@/core/errorText";

export type PhotoSource = "camera" | "library";

/** A failed or given up pick leaves the value as it was. `before`: what must be over first. */
export function usePhotoPick(take: (photo: PickedPhoto) => void, wait: (work: Promise<unknown>) => void) {
  const errorText = useErrorText();
  const [picking, setPicking] = useState<PhotoSource>();
  const [error, setError] = useState<string>();
  async function pick(source: PhotoSource, before?: Promise<unknown>): Promise<void> {
    setError(undefined);
    setPicking(source);
    try {
      await before;
      const photo = await pickPhoto({ source });
      if (photo) take(photo);
    } catch (failure) {
      setError(errorText(failure));
    }
    setPicking(undefined);
  }
  return { picking, error, pick: (source: PhotoSource, before?: Promise<unknown>) => wait(pick(source, before)) };
}
