import UserX from "lucide-react-native/icons/user-x";
import Users from "lucide-react-native/icons/users";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { ListFallback, RowList, useDebounced } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { goBack, Screen } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { SearchBar } from "@/ui/SearchBar";
import { type CaisseCart, placeOf } from "../cart/cart";
import { cart, useCart, useCartInHand } from "../cart/carts";
import { useCaisseCustomers } from "../data";
import { useCaisseParams } from "../useCaisseParams";

const SEARCH_DELAY = 250;

/** Whom the cart is for. */
export function CustomersScreen() {
  const t = useTranslations("erp.caisse.customers");
  const { space, configId, tableId, cart: asked } = useCaisseParams();
  const inHand = useCartInHand(space, configId, tableId);
  const key = placeOf(asked) === placeOf(inHand) ? asked : inHand; // a payment keeps its own
  const { partner } = useCart(key);
  const { online } = useConnectivity(); // the phone's own customers have no numbers
  const [search, setSearch] = useState("");
  const query = useCaisseCustomers(space, useDebounced(search.trim(), SEARCH_DELAY));
  const choose = (next: CaisseCart["partner"]) => {
    cart.setPartner(key, next);
    goBack();
  };
  return (
    <Screen back scroll={false}>
      <RowList
        list={{ items: query.data?.items ?? [], refresh: query.refetch }}
        fallback={
          <ListFallback
            query={query}
            rows={4}
            empty={{ icon: Users, title: t("emptyTitle"), body: t(online ? "emptyBody" : "emptyOffline") }}
          />
        }
        header={
          <>
            <ScreenTitle title={t("title")} lead={t("lead")} size="md" />
            <OfflineBanner readOnly />
            <SearchBar value={search} onChangeText={setSearch} placeholder={t(online ? "search" : "searchOffline")} />
            <ListGroup>
              <ListRow
                icon={UserX}
                title={t("none")}
                selected={!partner}
                accessibilityRole="radio"
                onPress={() => choose(null)}
              />
            </ListGroup>
          </>
        }
      >
        {({ id, name, city, phone }) => (
          <ListRow
            avatar={name}
            title={name}
            subtitle={city ?? undefined}
            meta={phone ?? undefined}
            selected={partner?.id === id}
            accessibilityRole="radio"
            onPress={() => choose({ id, name })}
          />
        )}
      </RowList>
    </Screen>
  );
}
