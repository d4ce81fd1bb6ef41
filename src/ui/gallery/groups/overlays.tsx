/*
 * Opens sheets, confirmations and toasts from buttons. A single state says which sheet is open;
 * each sheet compares it with its own name and clears it through the same close function. Toasts
 * bypass that state and go straight to the toast module, so one can be shown while a sheet is
 * still open.
 */
import { useState } from "react";
import { Button } from "@/ui/Button";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { Field } from "@/ui/Field";
import { Shelf } from "@/ui/gallery/Shelf";
import { Screen } from "@/ui/Screen";
import { Sheet } from "@/ui/Sheet";
import { T } from "@/ui/T";
import { toast } from "@/ui/toast";

/**
 * "Valider" in the short sheet only shows a toast and leaves the sheet open, which lets both be
 * seen together. The long sheet has 40 lines so that its content has to scroll.
 */
export default function Overlays() {
  // One value instead of five flags, so two sheets can't be visible at once; undefined means that
  // none is.
  const [open, setOpen] = useState<"short" | "long" | "fixed" | "confirm" | "failing">();
  // Clears whichever sheet is open. The "fixed" sheet can't be dismissed by the user, so a timer
  // started by its button calls this after 2000 ms.
  const close = () => setOpen(undefined);
  return (
    <Screen title="Sheets and toasts" back>
      <Shelf name="sheet">
        <Button label="With a footer" variant="neutral" onPress={() => setOpen("short")} />
        <Button label="Long" variant="neutral" onPress={() => setOpen("long")} />
        <Button
          label="Not dismissible for 2 s"
          variant="neutral"
          onPress={() => (setOpen("fixed"), setTimeout(close, 2000))}
        />
        <Button label="Confirmation" variant="neutral" onPress={() => setOpen("confirm")} />
        <Button label="Confirmation that fails" variant="neutral" onPress={() => setOpen("failing")} />
      </Shelf>
      <Shelf name="toast">
        <Button
          label="Neutral"
          variant="neutral"
          onPress={() => toast.show({ message: "Vous êtes dans Pharmacie du Lac." })}
        />
        <Button
          label="Success with an action"
          variant="neutral"
          onPress={() =>
            toast.show({ message: "Vente enregistrée.", tone: "success", action: { label: "Voir", onPress: () => {} } })
          }
        />
        <Button
          label="Danger"
          variant="neutral"
          onPress={() =>
            toast.show({ message: "Le serveur ne répond pas. Vérifiez votre connexion et réessayez.", tone: "danger" })
          }
        />
      </Shelf>
      <Sheet
        visible={open === "short"}
        onClose={close}
        title="Encaisser"
        description="Facture FAC/2026/0042"
        footer={
          <Button label="Valider" onPress={() => toast.show({ message: "Refusé par l'espace.", tone: "danger" })} />
        }
      >
        <Field label="Montant" defaultValue="40,00" suffix="$" numeric />
      </Sheet>
      <Sheet
        visible={open === "long"}
        onClose={close}
        title="Un choix très long qui prend deux lignes sur un petit écran"
      >
        {Array.from({ length: 40 }, (_, index) => (
          <T key={String(index)}>{`Ligne ${index + 1}`}</T>
        ))}
      </Sheet>
      <Sheet visible={open === "fixed"} onClose={close} title="Envoi en cours" dismissible={false} scroll={false}>
        <T>Ne fermez pas l'application.</T>
      </Sheet>
      <ConfirmSheet
        visible={open === "confirm"}
        onClose={close}
        title="Annuler la facture ?"
        message="Elle restera lisible, marquée comme annulée."
        confirmLabel="Annuler la facture"
        tone="danger"
        onConfirm={() => wait(1500)}
      />
      <ConfirmSheet
        visible={open === "failing"}
        onClose={close}
        title="Valider le devis ?"
        confirmLabel="Valider"
        onConfirm={() => wait(500).then(() => Promise.reject(new Error("refused")))}
      />
    </Screen>
  );
}

/**
 * Stands for the work behind a confirmation, in milliseconds. The sheet gets the promise and can
 * show progress until it settles: 1500 ms and a success for one, 500 ms and then a rejection for
 * the other. Being a const below the component is fine, as it is first read when a handler runs.
 */
const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
