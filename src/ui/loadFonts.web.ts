import { InstrumentSans_400Regular } from "@expo-google-fonts/instrument-sans/400Regular";
import { InstrumentSans_500Medium } from "@expo-google-fonts/instrument-sans/500Medium";
import { InstrumentSans_600SemiBold } from "@expo-google-fonts/instrument-sans/600SemiBold";
import { JetBrainsMono_500Medium } from "@expo-google-fonts/jetbrains-mono/500Medium";
import { Unbounded_600SemiBold } from "@expo-google-fonts/unbounded/600SemiBold";

// In the browser build a font's module is its address.
const FACES = {
  InstrumentSans_400Regular,
  InstrumentSans_500Medium,
  InstrumentSans_600SemiBold,
  JetBrainsMono_500Medium,
  Unbounded_600SemiBold,
};

/** Nobody waits for them: each is fetched when a text first uses it, and the browser's own face shows until it is there. */
export function loadFonts(): void {
  for (const [name, address] of Object.entries(FACES))
    document.fonts.add(new FontFace(name, `url("${address}")`, { display: "swap" }));
}
