/*
 * Shows the inputs that pick a value: search with scanning, money, number, date, select, photo and
 * a sheet of actions. State lives in this component and goes down as value and change handler.
 * Fields with a literal value and an empty handler stay as they are, to hold an error or a locked
 * look. The scanner and the photo library are the real ones, reached through asynchronous
 * handlers.
 */
import FileText from "lucide-react-native/icons/file-text";
import Trash from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { Image } from "react-native";
import { addDays, todayIso } from "@/core/dates";
import { type PickedPhoto, pickPhoto } from "@/core/device/pickPhoto";
import { Button } from "@/ui/Button";
import { ChoiceSheet } from "@/ui/ChoiceSheet";
import { DateField } from "@/ui/DateField";
import { Shelf } from "@/ui/gallery/Shelf";
import { MoneyField } from "@/ui/MoneyField";
import { NumberField } from "@/ui/NumberField";
import { Screen } from "@/ui/Screen";
import { SearchBar } from "@/ui/SearchBar";
import { SelectField } from "@/ui/SelectField";
import { useScanner } from "@/ui/scanner/useScanner";
import { toast } from "@/ui/toast";

/**
 * The label doubles as the value, so the state holds the text itself and two terms can't share a
 * label.
 */
const terms = ["Comptant", "15 jours", "30 jours", "Fin de mois"].map((label) => ({ value: label, label }));
/**
 * The value is the position in the joined list, counted after concat: "Bas-Uele" is 0 and "Tshopo"
 * 8. Kinshasa is 3, the one with a description, so a name inserted before it shifts that 3 here,
 * in the starting state and in the locked field.
 */
const provinces = ["Bas-Uele", "Haut-Katanga", "Ituri", "Kinshasa", "Kongo-Central", "Maniema", "Nord-Kivu"]
  .concat(["Sud-Kivu", "Tshopo"])
  .map((label, value) => ({ value, label, description: value === 3 ? "Capitale" : undefined }));

export default function Pickers() {
  const { scan } = useScanner();
  const [isOpen, setOpen] = useState(false);
  const [search, setSearch] = useState("");
  // Null stands for an empty field, which is not the same as an amount of 0.
  const [amount, setAmount] = useState<number | null>(1234.5);
  const [francs, setFrancs] = useState<number | null>(2500000);
  // Starts at 2 so that two steps of 4 land exactly on the maximum of 10.
  const [quantity, setQuantity] = useState<number | null>(2);
  // Displayed by the first date field alone. The other two show today whatever is stored here,
  // though they share the setter.
  const [day, setDay] = useState<string | null>(null);
  // Undefined until a choice is made, which shows the select with nothing chosen.
  const [term, setTerm] = useState<string>();
  const [province, setProvince] = useState(3);
  // The preview is 160 wide and keeps the photo's proportions: 800 by 600 is drawn 160 by 120.
  // Null draws nothing.
  const [photo, setPhoto] = useState<PickedPhoto | null>(null);
  // A scanned code replaces the search text, through the same state as typing.
  const readCode = async () => {
    const result = await scan({ title: "Chercher un article" });
    // Without a result the text already typed stays.
    if (result) setSearch(result.code);
  };
  // Stores the answer as it comes, so unlike a scan without a result, a null here removes the
  // photo on show.
  const pick = async () => setPhoto(await pickPhoto({ source: "library" }));
  return (
    <Screen title="Pickers" back>
      <Shelf name="search">
        <SearchBar value={search} onChangeText={setSearch} onScan={readCode} placeholder="Nom, référence, code" />
      </Shelf>
      <Shelf name="money">
        <MoneyField label="Montant reçu" value={amount} onChange={setAmount} cdfRate={2850} hint="Reste 40,00 $US" />
        <MoneyField label="Montant en francs" value={francs} onChange={setFrancs} currency="CDF" optional />
        <MoneyField label="Prix" value={null} onChange={() => {}} error="Indiquez le montant reçu." />
        <MoneyField label="Fermé" value={18} onChange={() => {}} editable={false} />
      </Shelf>
      <Shelf name="number">
        <NumberField label="Quantité" value={quantity} onChange={setQuantity} max={10} step={4} unit="cartons" />
        <NumberField label="Poids" value={1.25} onChange={() => {}} decimals={3} unit="kg" error="Trop lourd." />
        <NumberField label="Compté" value={null} onChange={() => {}} disabled hint="Réservé au responsable." />
      </Shelf>
      <Shelf name="date">
        <DateField label="Échéance" value={day} onChange={setDay} clearable optional />
        <DateField
          label="Livraison"
          value={todayIso()}
          onChange={setDay}
          min={addDays(todayIso(), -3)}
          max={addDays(todayIso(), 3)}
          error="Ce jour est déjà pris."
        />
        <DateField label="Clôture" value={todayIso()} onChange={setDay} disabled />
      </Shelf>
      <Shelf name="select">
        <SelectField label="Conditions" value={term} options={terms} onChange={setTerm} hint="Convenues à l'oral." />
        <SelectField label="Province" value={province} options={provinces} onChange={setProvince} />
        <SelectField label="Fermé" value={3} options={provinces} onChange={setProvince} disabled />
      </Shelf>
      <Shelf name="photo">
        <Button label="Photo de la galerie" variant="neutral" onPress={pick} />
        {photo && <Image source={photo} style={{ width: 160, height: (160 * photo.height) / photo.width }} />}
      </Shelf>
      <Shelf name="choice sheet">
        <Button label="Plus d'actions" variant="neutral" onPress={() => setOpen(true)} />
      </Shelf>
      <ChoiceSheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        title="Plus d'actions"
        rows={[
          { key: "pdf", title: "Partager le PDF", icon: FileText, onPress: () => toast.show({ message: "Partagé." }) },
          { key: "send", title: "Envoyer", icon: FileText, disabled: true, pill: "Réseau requis", onPress: () => {} },
          { key: "drop", title: "Supprimer", icon: Trash, iconTone: "danger", destructive: true, onPress: () => {} },
        ]}
      />
    </Screen>
  );
}
