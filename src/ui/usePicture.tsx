import { Image, type ImageSource } from "expo-image";
import { type ReactElement, useState } from "react";
import { StyleSheet } from "react-native";

type Source = string | ImageSource | null | undefined;

/** A picture that covers the view around it; null without one, and for one that can't be had. `fade` in milliseconds. */
export function usePicture(source: Source, fade = 0): ReactElement | null {
  // The address, not a yes: a list gives a row that left the screen to another record.
  const [missing, setMissing] = useState<string>();
  const uri = typeof source === "string" ? source : source?.uri;
  if (!uri || uri === missing) return null;
  return (
    <Image
      source={source}
      recyclingKey={uri}
      contentFit="cover"
      transition={fade}
      onError={() => setMissing(uri)}
      style={StyleSheet.absoluteFill}
    />
  );
}
