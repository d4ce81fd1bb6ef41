import Eye from "lucide-react-native/icons/eye";
import { useState } from "react";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Shelf } from "@/ui/gallery/Shelf";
import { IconButton } from "@/ui/IconButton";
import { Screen } from "@/ui/Screen";

export default function Fields() {
  const [name, setName] = useState("Pharmacie du Lac");
  return (
    <Screen title="Fields" back footer={<Button label="Enregistrer" />}>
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
