/*
 * Shows list rows in their many combinations, then pills, counts, avatars and cards. Most of it is
 * fixed sample data, with long names and missing parts to test the layout. Two rows of choices are
 * live: a switch and a pair of radio rows, each with its own local state. Other presses end in one
 * shared toast or do nothing.
 */
import Package from "lucide-react-native/icons/package";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import Trash from "lucide-react-native/icons/trash-2";
import Truck from "lucide-react-native/icons/truck";
import { useState } from "react";
import { Switch } from "react-native";
import { Avatar } from "@/ui/Avatar";
import { Card } from "@/ui/Card";
import { CountBadge } from "@/ui/CountBadge";
import { Shelf } from "@/ui/gallery/Shelf";
import { IconButton } from "@/ui/IconButton";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { StatusPill } from "@/ui/StatusPill";
import { T } from "@/ui/T";
import { colors, type Tone, tones } from "@/ui/theme";
import { toast } from "@/ui/toast";

/**
 * Read from the theme's table, so a tone added there gets a pill here. Object.keys returns plain
 * strings, hence the cast.
 */
const allTones = Object.keys(tones) as Tone[];
/**
 * Shared by the rows, the section's action and the card that can be pressed, to prove that the
 * press arrived.
 */
const press = () => toast.show({ message: "Ligne ouverte." });

/**
 * Neighbouring rows differ on purpose: one fills nearly every slot, another has neither icon nor
 * action, and "Sans droit" has a handler as well as disabled, so the handler must not run. Values
 * are ready-made text, not computed: 98,50 $ at 2850 gives the 280 725 FC beside it. The counts 99
 * and 100 sit on either side of the step to three digits, and the avatar with "/missing.png" shows
 * what remains when a picture doesn't load.
 */
export default function Rows() {
  // Both the row and the switch inside it change this: the row flips the value, the switch hands
  // over the new one. The switch is hidden from screen readers and skipped by the Tab key, so the
  // row, with its switch role and checked state, is the single control they meet.
  const [isOn, setOn] = useState(true);
  // One code for both radio rows, so exactly one is selected, and pressing the selected row
  // changes nothing. It is local to this page and leaves the app's language alone.
  const [language, setLanguage] = useState("fr");
  return (
    <Screen title="Rows, pills and cards" back>
      <Section
        title="Ventes du jour"
        description="Ce que la caisse a reçu"
        action={{ label: "Tout voir", onPress: press }}
      >
        <ListGroup>
          <ListRow
            icon={ReceiptText}
            title="FAC/2026/0042"
            subtitle="Pharmacie du Lac"
            value="1 240,00 $"
            onPress={press}
          />
          <ListRow
            icon={ReceiptText}
            iconTone="attention"
            title="FAC/2026/0041"
            subtitle="Établissements Mwamba et Fils, avenue Patrice-Lumumba, Bukavu"
            meta="CLI-00412"
            value="98,50 $"
            valueCaption="≈ 280 725 FC"
            valueCaptionMono
            pill="En retard de 12 jours"
            pillTone="attention"
            onPress={press}
          />
          <ListRow
            icon={Truck}
            title="Livraison"
            subtitle="Sans valeur"
            pill="Prête"
            pillTone="success"
            onPress={press}
          />
          <ListRow icon={Package} title="Articles à compter" count={140} onPress={press} />
          <ListRow title="Sans icône ni action" subtitle="Ne se touche pas" value="12" />
          <ListRow icon={Trash} iconTone="danger" title="Supprimer" destructive onPress={press} />
          <ListRow icon={Truck} title="Sans droit" disabled onPress={press} />
        </ListGroup>
      </Section>
      <Shelf name="avatars, choices and controls in a row">
        <ListGroup>
          <ListRow avatar="Espérance Kabongo" title="Espérance Kabongo" subtitle="Gérante" onPress={press} />
          <ListRow avatar="Mwamba et Fils" avatarSquare title="Mwamba et Fils" onPress={press} />
          <ListRow
            title="Verrouiller l'application"
            accessibilityRole="switch"
            checked={isOn}
            onPress={() => setOn(!isOn)}
            trailing={<Switch value={isOn} onValueChange={setOn} aria-hidden tabIndex={-1} />}
          />
          <ListRow
            icon={Truck}
            title="Rappeler le client"
            subtitle="La ligne et son bouton se touchent chacun"
            onPress={press}
            trailing={<IconButton icon={Trash} label="Retirer le rappel" variant="tinted" />}
          />
        </ListGroup>
        <ListGroup inset={16}>
          {["fr", "en"].map((code) => (
            <ListRow
              key={code}
              title={code === "fr" ? "Français" : "English"}
              accessibilityRole="radio"
              selected={language === code}
              onPress={() => setLanguage(code)}
            />
          ))}
        </ListGroup>
      </Shelf>
      <Shelf name="pills" row>
        {allTones.map((tone) => (
          <StatusPill key={tone} label={tone} tone={tone} />
        ))}
        <StatusPill label="petite" size="sm" tone="info" />
        <StatusPill label="avec icône" icon={Truck} tone="success" />
        <StatusPill label="Une très longue étiquette qui ne tient pas sur la largeur d'un petit téléphone" />
      </Shelf>
      <Shelf name="counts" row>
        <CountBadge count={0} />
        <CountBadge count={7} />
        <CountBadge count={99} tone="info" />
        <CountBadge count={100} tone="soft" />
      </Shelf>
      <Shelf name="avatars" row>
        {["Aimé Bisimwa", "Chantal Mukendi", "Jean-Pierre Ilunga", "L'Étoile du Kivu", "Zawadi"].map((name) => (
          <Avatar key={name} name={name} />
        ))}
        <Avatar name="Brasserie du Fleuve" square size={56} />
        <Avatar name="Sans image" uri="/missing.png" square size={64} />
        <Avatar name="Petit" size={28} plain />
      </Shelf>
      <Shelf name="cards">
        <Card>
          <T>Une carte</T>
          <T color={colors.inkSoft}>et son texte</T>
        </Card>
        <Card padding="lg" onPress={press}>
          <T>Une carte qui se touche</T>
        </Card>
      </Shelf>
    </Screen>
  );
}
