import { useWindowDimensions } from "react-native";
import { useFontScale } from "@/ui/T";

/** What a page leaves for its picture, in points at the ordinary font size. */
export const useArtWidth = (): number => (Math.min(useWindowDimensions().width, 552) - 32) / useFontScale();
