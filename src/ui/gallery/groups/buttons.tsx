/*
 * Draws a shelf for each key of the button looks table, with the button idle, loading and
 * disabled. A variant added to that table appears here by itself. Below come a long label and the
 * icon buttons, whose badge is either a bare flag or a number.
 */
import Bell from "lucide-react-native/icons/bell";
import Plus from "lucide-react-native/icons/plus";
import { Button, type ButtonVariant, buttonLooks } from "@/ui/Button";
import { Shelf } from "@/ui/gallery/Shelf";
import { IconButton } from "@/ui/IconButton";
import { Screen } from "@/ui/Screen";

const variants = Object.keys(buttonLooks) as ButtonVariant[];
/**
 * Goes by the variant's name, in upper or lower case, so a look made for a dark background needs
 * "dark" or "light" in its name to get a dark shelf.
 */
const isOnDark = (variant: string) => /dark|light/i.test(variant);

export default function Buttons() {
  return (
    <Screen title="Buttons" back>
      {variants.map((variant) => (
        <Shelf key={variant} name={variant} dark={isOnDark(variant)}>
          <Button label="Ajouter un client" icon={Plus} variant={variant} />
          <Button label="Enregistrement" variant={variant} size="md" loading />
          <Button label="Sans droit" variant={variant} size="md" disabled />
        </Shelf>
      ))}
      <Shelf name="xl, a long label">
        <Button label="Encaisser et imprimer le ticket de la table numéro douze" icon={Plus} size="xl" />
      </Shelf>
      <Shelf name="icon buttons" row>
        <IconButton icon={Bell} label="Notifications" />
        <IconButton icon={Bell} label="Notifications" variant="ghost" badge />
        <IconButton icon={Bell} label="Notifications" variant="tinted" badge={7} />
        <IconButton icon={Bell} label="Notifications" variant="filled" badge={140} />
        <IconButton icon={Bell} label="Notifications" disabled />
      </Shelf>
      <Shelf name="icon button on dark" row dark>
        <IconButton icon={Bell} label="Notifications" variant="onDark" badge={7} />
      </Shelf>
    </Screen>
  );
}
