/*
 * Draws one sample with accents and digits in each text variant, taken from the list that T
 * exports with it.
 */
import { Shelf } from "@/ui/gallery/Shelf";
import { Screen } from "@/ui/Screen";
import { T, textVariants } from "@/ui/T";

export default function Texts() {
  return (
    <Screen title="Texts" eyebrow="UI kit" lead="Every variant, with digits and accents." back>
      {textVariants.map((variant) => (
        <Shelf key={variant} name={variant}>
          <T variant={variant}>Reçu n° 1 240 à Bukavu</T>
        </Shelf>
      ))}
    </Screen>
  );
}
