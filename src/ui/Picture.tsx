import { Image, type ImageSource } from "expo-image";
import { type ReactNode, useState } from "react";
import { StyleSheet } from "react-native";

type PictureProps = {
  source: string | ImageSource | null | undefined;
  fade?: number; // milliseconds
  children?: ReactNode; // in its place until it has come, and for one that can't be had
};

/** A picture that covers the view around it. */
export function Picture({ source, fade = 0, children }: PictureProps) {
  // The address, not a yes: a list gives a row that left the screen to another record.
  const [missing, setMissing] = useState<string>();
  const [loaded, setLoaded] = useState<string>();
  const uri = typeof source === "string" ? source : source?.uri;
  if (!uri || uri === missing) return children;
  return (
    <>
      {uri !== loaded && children}
      <Image
        source={source}
        recyclingKey={uri}
        contentFit="cover"
        transition={fade}
        onLoad={() => setLoaded(uri)}
        onError={() => setMissing(uri)}
        style={StyleSheet.absoluteFill}
      />
    </>
  );
}
