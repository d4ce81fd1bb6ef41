/*
 * Shows amounts in each listed size, then in other currencies, at zero, negative and struck
 * through, and ends with a cart panel. It keeps no state: the figures are literals, and nothing
 * here adds them up.
 */
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import { View } from "react-native";
import { BottomPanel, LineItem, LineTotal, PanelHeader } from "@/ui/BottomPanel";
import { Button } from "@/ui/Button";
import { Shelf } from "@/ui/gallery/Shelf";
import { Money } from "@/ui/Money";
import { Screen } from "@/ui/Screen";
import { colors } from "@/ui/theme";

export default function Amounts() {
  return (
    <Screen title="Money" back>
      {(["sm", "md", "lg", "kpi", "total"] as const).map((size) => (
        <Shelf key={size} name={size}>
          <Money amount={1240.5} amountCdf={3535425} size={size} align="left" />
        </Shelf>
      ))}
      <Shelf name="francs, euros, struck, coloured">
        <Money amount={3535425.4} currency="CDF" />
        <Money amount={0} currency="EUR" />
        <Money amount={18} strike />
        <Money amount={-18} color={colors.danger} />
      </Shelf>
      <Shelf name="cart">
        <View>
          <BottomPanel accessibilityLabel="Panier">
            <PanelHeader icon={ShoppingCart} title="Panier" meta="3 articles" />
            <LineItem label="Paracétamol 500 mg" quantity="2" value="3,00 $" />
            <LineItem label="Sérum physiologique, boîte de 40 unidoses de 5 ml" quantity="1,5" value="18,75 $" last />
            <LineTotal label="Total" amount={21.75} amountCdf={61988} />
            <Button label="Encaisser" />
          </BottomPanel>
        </View>
      </Shelf>
    </Screen>
  );
}
