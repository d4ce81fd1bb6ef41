import { InstrumentSans_400Regular } from "@expo-google-fonts/instrument-sans/400Regular";
import { InstrumentSans_500Medium } from "@expo-google-fonts/instrument-sans/500Medium";
import { InstrumentSans_600SemiBold } from "@expo-google-fonts/instrument-sans/600SemiBold";
import { JetBrainsMono_500Medium } from "@expo-google-fonts/jetbrains-mono/500Medium";
import { Unbounded_600SemiBold } from "@expo-google-fonts/unbounded/600SemiBold";
import { loadAsync } from "expo-font";

/** Nobody waits for them: a text shows in the browser's own face until its face is there. */
export function loadFonts(): void {
  void loadAsync({
    InstrumentSans_400Regular,
    InstrumentSans_500Medium,
    InstrumentSans_600SemiBold,
    JetBrainsMono_500Medium,
    Unbounded_600SemiBold,
  }).catch(() => undefined); // offline on a first visit: the browser's own face stays
}
