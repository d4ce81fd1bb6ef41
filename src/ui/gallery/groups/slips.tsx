/*
 * Builds two paper-like slips: a full invoice and a short ticket without an issuer. The invoice
 * goes from header to fields, articles, total and closing note, with dividers between the main
 * blocks. A button below adds article lines one at a time, the only thing that changes.
 */
import { useState } from "react";
import { Button } from "@/ui/Button";
import { Shelf } from "@/ui/gallery/Shelf";
import { Screen } from "@/ui/Screen";
import { StatusPill } from "@/ui/StatusPill";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipNote, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";

const thanks = "Merci de votre confiance.";

/**
 * Amounts are literals that must be kept in step by hand. The articles at 36,00 and the taxes at
 * 5,76 make the total of 41.76; the delivery is struck through and not counted. At 2850 francs to
 * the dollar that gives 119016. The ticket's ten-digit total tests the width.
 */
export default function Slips() {
  // Number of extra lines. Lines are only ever appended, so an index is a stable key: going from 2
  // to 3 mounts "Ajout 3" alone, and just that line arrives with enter. The total stays the same.
  const [added, setAdded] = useState(0);
  return (
    <Screen title="Slips" back>
      <Shelf name="invoice">
        <Slip accessibilityLabel="Facture FAC/2026/0042">
          <SlipHeader
            kind="Facture"
            reference="FAC/2026/0042"
            issuer="Pharmacie du Lac"
            issuerDetail="NIF A1234567B"
            partyLabel="Client"
            party="Clinique Ngaliema"
            status={<StatusPill label="En retard de 3 jours" tone="attention" />}
          />
          <SlipDivider />
          <SlipFields>
            <SlipField label="Émise le" value="2 janv. 2026" num />
            <SlipFieldStack>
              <SlipField label="Échéance" value="9 janv. 2026" num tone="attention" />
              <SlipField label="Référence" value="BC-118" mono />
            </SlipFieldStack>
          </SlipFields>
          <SlipDivider solid />
          <SlipSection title="Articles">
            <LeaderRow label="Paracétamol 500 mg, boîte de 100" quantity={12} value="36,00 $" />
            <LeaderRow label="Livraison" value="5,00 $" strike detail="Offerte dès 30 $" />
            <LeaderRow label="Taxes" value="5,76 $" muted />
            <LeaderRow label="Reste à payer" value="21,76 $" strong />
            {Array.from({ length: added }, (_, index) => (
              <LeaderRow key={String(index)} label={`Ajout ${index + 1}`} quantity="1,5" value="1,00 $" enter />
            ))}
          </SlipSection>
          <SlipDivider />
          <SlipTotal label="Total" amount={41.76} amountCdf={119016} caption="Taxes comprises" />
          <SlipNote>{thanks}</SlipNote>
        </Slip>
        <Button label="Ajouter une ligne" variant="neutral" onPress={() => setAdded(added + 1)} />
      </Shelf>
      <Shelf name="without an issuer, a large amount">
        <Slip>
          <SlipHeader kind="Ticket" reference="Comptoir-0318" date="02/01 · 14:05" />
          <SlipTotal
            label="Total"
            amount={1234567890}
            currency="CDF"
            align="left"
            status={<StatusPill label="Payé" />}
          />
        </Slip>
      </Shelf>
    </Screen>
  );
}
