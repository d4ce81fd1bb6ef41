/*
 * Shows filter chips, single chips and text fields, with a footer button on the screen. The
 * single-choice filter and the two chips share one state, so a press in one shows in the other.
 * The text fields differ by their props alone: hint, error, suffix, locked, secret or multiline.
 */
import Eye from "lucide-react-native/icons/eye";
import { useState } from "react";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { Field } from "@/ui/Field";
import { FilterChips } from "@/ui/FilterChips";
import { Shelf } from "@/ui/gallery/Shelf";
import { IconButton } from "@/ui/IconButton";
import { Screen } from "@/ui/Screen";

/**
 * Covers a count, a zero and no count at all, which "draft" leaves out.
 */
const filters = [
  { value: "all", label: "Toutes", count: 412 },
  { value: "late", label: "En retard", count: 0 },
  { value: "draft", label: "Brouillons" },
  { value: "paid", label: "Payées cette semaine", count: 38 },
];

export default function Fields() {
  // Also drives the two chips below; "draft" or "paid" leaves both of them unselected.
  const [filter, setFilter] = useState("all");
  // With multiple, the handler receives the whole new list, not the value that was pressed.
  const [several, setSeveral] = useState(["all", "draft"]);
  // Belongs to the one controlled field; typing in the others changes no state here.
  const [name, setName] = useState("Pharmacie du Lac");
  return (
    <Screen title="Fields" back footer={<Button label="Enregistrer" />}>
      <Shelf name="filters">
        <FilterChips label="Factures" options={filters} value={filter} onChange={setFilter} />
        <FilterChips label="Plusieurs" options={filters} value={several} onChange={setSeveral} multiple />
      </Shelf>
      <Shelf name="chips" row>
        <Chip label="Espèces" hint="Dollars ou francs" selected={filter === "all"} onPress={() => setFilter("all")} />
        <Chip label="Mobile Money" selected={filter === "late"} onPress={() => setFilter("late")} />
      </Shelf>
      <Shelf name="field">
        <Field label="Nom" value={name} onChangeText={setName} />
        <Field
          label="Téléphone"
          placeholder="+243 …"
          keyboardType="phone-pad"
          optional
          hint="Avec l'indicatif du pays."
        />
        <Field label="E-mail" defaultValue="contact@" error="Cette adresse n'est pas complète." hint="Never shown" />
        <Field label="Compte" defaultValue="Fermé depuis mars" editable={false} />
        <Field label="Remise" defaultValue="12,5" numeric suffix="%" />
        <Field label="Adresse" defaultValue="pharmacie-du-lac" mono suffix=".tembra.cd" />
        <Field
          label="Mot de passe"
          secureTextEntry
          trailing={<IconButton icon={Eye} label="Afficher" variant="ghost" />}
        />
        <Field label="Note" multiline placeholder="Visible de toute l'équipe" />
      </Shelf>
    </Screen>
  );
}
