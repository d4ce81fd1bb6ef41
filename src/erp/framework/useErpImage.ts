import type { ImageSource } from "expo-image";
import { useEffect, useState } from "react";
import { apiUrl, currentToken } from "@/core/api";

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
  if (!path || held?.path !== path) return null;
  return { uri: apiUrl(path), headers: { Authorization: `Bearer ${held.token}` }, cacheKey: path };
}
