import type { ImageSource } from "expo-image";
import { useEffect, useState } from "react";
import { currentToken } from "@/core/api";
import { apiImage } from "./files";

/** A picture that the space keeps. The phone holds it under its path, so that a new token fetches nothing again. */
export function useErpImage(path?: string | null | false): ImageSource | null {
  const [held, setHeld] = useState<{ path: string; token: string }>();
  useEffect(() => {
    let isGone = false;
    // Read anew for each picture: a screen that stays open outlives its tokens.
    if (path)
      void currentToken().then((token) => {
        if (token && !isGone) setHeld({ path, token });
      });
    return () => {
      isGone = true;
    };
  }, [path]);
  return path && held?.path === path ? apiImage(path, held.token) : null;
}
