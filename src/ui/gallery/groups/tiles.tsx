/*
 * Shows tiles in three families: key figures, shortcuts and products. Figures and shortcuts are
 * fixed samples with empty handlers, while the product tiles share one counter, so a press can be
 * seen to work. Long names, large amounts and absent values test how the tiles share a row.
 */
import CreditCard from "lucide-react-native/icons/credit-card";
import Printer from "lucide-react-native/icons/printer";
import RotateCcw from "lucide-react-native/icons/rotate-ccw";
import Send from "lucide-react-native/icons/send";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Shelf } from "@/ui/gallery/Shelf";
import { Kpi } from "@/ui/Kpi";
import { KpiGrid, KpiSkeleton } from "@/ui/KpiGrid";
import { ProductTile } from "@/ui/ProductTile";
import { QuickAction, QuickActions } from "@/ui/QuickActions";
import { Screen } from "@/ui/Screen";

/**
 * A figure comes either as text or as money, and "Sans réponse" has neither, to show the empty
 * tile. Whether a trend is good is given apart from its direction, since a rise isn't good news
 * for every figure.
 */
export default function Tiles() {
  // Displayed by the first product alone, from 0 upwards. "Sérum physiologique" stays at 150 and
  // "Image perdue" has no quantity, yet pressing them raises the first tile's number too.
  const [quantity, setQuantity] = useState(0);
  const add = () => setQuantity(quantity + 1);
  return (
    <Screen title="Tiles" back>
      <Shelf name="key figures">
        <KpiGrid>
          <Kpi
            label="Ventes du jour"
            money={{ amount: 1240.5, currency: "USD", amountCdf: 3535425 }}
            trend="up"
            trendLabel="+12 %"
            good
            onPress={() => {}}
          />
          <Kpi label="Factures en retard" value="7" pill="À relancer" trend="down" trendLabel="-3 %" good={false} />
          <Kpi label="Caisse" money={{ amount: 148250000, currency: "CDF" }} caption="Ouverte depuis 8 h 05" />
          <Kpi label="Temps moyen de livraison" value="3,5" unit="jours" trend="flat" trendLabel="stable" />
          <Kpi label="Sans réponse" />
        </KpiGrid>
      </Shelf>
      <Shelf name="key figures that load">
        <KpiSkeleton />
      </Shelf>
      <Shelf name="shortcuts">
        <QuickActions>
          <QuickAction icon={CreditCard} label="Encaisser" primary onPress={() => {}} />
          <QuickAction icon={Send} label="Envoyer au client" onPress={() => {}} />
          <QuickAction icon={Printer} label="Imprimer" disabled />
          <QuickAction icon={RotateCcw} label="Rembourser" disabled status="Réseau requis" />
        </QuickActions>
      </Shelf>
      <Shelf name="products">
        <View style={styles.products}>
          <ProductTile name="Paracétamol 500 mg" price="1,50 $" quantity={quantity} onPress={add} />
          <ProductTile
            name="Sérum physiologique, boîte de 40 unidoses"
            price="12 500,00 $"
            quantity={150}
            onPress={add}
          />
        </View>
        <View style={styles.products}>
          <ProductTile name="Savon" price="900 FC" disabled />
          <ProductTile name="Image perdue" price="2,00 $" imageUri="/missing.png" onPress={add} />
        </View>
      </Shelf>
    </Screen>
  );
}

/**
 * Puts two products side by side in each row, 8 apart.
 */
const styles = StyleSheet.create({ products: { flexDirection: "row", gap: 8 } });
