import { router, useLocalSearchParams, useNavigation } from "expo-router";
import Lock from "lucide-react-native/icons/lock";
import Package from "lucide-react-native/icons/package";
import { useState } from "react";
import { useTranslations } from "use-intl";
import { caisseKeys } from "@/contract/cacheKeys";
import type { CaisseArticleForm, CaisseConfig, CaisseProduct } from "@/contract/caisse";
import { FormScreen, StateScreen, useErpContext } from "@/erp/framework";
import { queryClient } from "@/offline/queryClient";
import { toast } from "@/ui/toast";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { caisseHref } from "../caisseHref";
import { isCartLocked, isCartMarked, saleInHand, useCartInHand } from "../cart/carts";
import { tillPath, useCaisseArticleForm, useCaisseConfig } from "../data";
import { success } from "../haptics";
import { showInCatalog } from "../requests";
import { PriceSheet } from "../sale/PriceSheet";
import { addToCart } from "../sale/useOffer";
import { serverWording } from "../useCaisseError";
import { useCaisseParams } from "../useCaisseParams";
import { ArticleFields } from "./ArticleFields";
import { type ArticleValues, articleBody, articleSchema, firstValues } from "./articleValues";

const SAME_PRICE = 0.01;
const PROBLEMS = { name: "needName", price: "needPrice", categoryId: "needCategory" } as const;

/** A new product, made at the register; from a sale, it goes straight into the cart. */
export function ArticleNewScreen() {
  const t = useTranslations("erp.caisse.article");
  const { space, configId } = useCaisseParams();
  const register = useCaisseConfig(space, configId);
  const config = register.data;
  const form = useCaisseArticleForm(space, configId, !!config?.canManageProducts);
  const frame = { title: t("title"), eyebrow: config?.name };
  if (config && !config.canManageProducts)
    return <StateScreen {...frame} closed={{ icon: Lock, title: t("denied") }} />;
  if (!config || !form.data) return <StateScreen {...frame} query={config ? form : register} rows={5} />;
  return <ArticleNew config={config} form={form.data} />;
}

function ArticleNew({ config, form }: { config: CaisseConfig; form: CaisseArticleForm }) {
  const t = useTranslations("erp.caisse.article");
  const { format } = useMoneyFormat();
  const { space, configId, tableId } = useCaisseParams();
  const { nom, code, vendre } = useLocalSearchParams<{ nom?: string; code?: string; vendre?: string }>();
  const navigation = useNavigation();
  const context = useErpContext(space).data;
  const [unpriced, setUnpriced] = useState<CaisseProduct>(); // made, and sold at a price still to be typed
  const [typedPrice, setTypedPrice] = useState<number | null>(null);
  const sells = vendre === "1";
  const cart = useCartInHand(space, configId, tableId);
  const [isInHand] = useState(() => saleInHand(cart));
  const catalog = caisseKeys.catalog(space, configId);
  const currency = form.currency || config.currency;
  const cdfRate = currency === "USD" ? context?.company.cdfRate : null;

  const isLate = () => sells && !isInHand(); // the cart is the next customer's
  const told = ({ askPrice }: CaisseProduct) => {
    if (isLate()) return "createdOnly";
    return sells && !askPrice && !isCartLocked(cart) && !isCartMarked(cart) ? "createdAdded" : "created";
  };
  const leave = () => {
    if (!navigation.isFocused()) return; // the cashier has gone on meanwhile
    if (router.canGoBack()) router.back();
    else router.replace(sells ? caisseHref.sale(space, configId, tableId) : caisseHref.hub(space, configId));
  };
  const finish = ({ id, name, price, askPrice }: CaisseProduct) => {
    if (sells && !askPrice && !isLate()) addToCart(cart, { id, name, price: price.amount });
    if (!askPrice && typedPrice !== null && Math.abs(price.amount - typedPrice) > SAME_PRICE)
      toast.show({ message: t("priceDiffers", { price: format(price.amount, price.currency) }) });
    leave();
  };

  return (
    <>
      <FormScreen<ArticleValues, CaisseProduct>
        record={{
          path: tillPath(space, `configs/${configId}/products`),
          key: catalog,
          refresh: [caisseKeys.products(space, configId)],
        }}
        texts="erp.caisse.article"
        title={t("title")}
        eyebrow={config.name}
        saveLabel={t(sells ? "createAndAdd" : "create")}
        saveIcon={Package}
        schema={articleSchema(form)}
        initial={() => firstValues(form, { name: nom, code })}
        body={articleBody}
        network={() => "required"}
        needsNetworkLabel={t("offline")}
        label={({ name }) => name}
        errorText={(path) => (path in PROBLEMS ? t(PROBLEMS[path as keyof typeof PROBLEMS]) : undefined)}
        refusedFor={{
          caisse_barcode_taken: "barcode",
          caisse_category_not_allowed: "categoryId",
          caisse_invalid_price: "price",
        }}
        serverWording={serverWording}
        savedMessage={(product) => t(told(product), { name: product.name })}
        onSaved={(outcome) => {
          success();
          if (outcome.status !== "sent") return leave();
          const product = outcome.data;
          showInCatalog(queryClient, space, configId, product);
          if (sells && product.askPrice && config.canSetPrice) setUnpriced(product);
          else finish(product);
        }}
      >
        {(bound) => (
          <ArticleFields form={bound} about={form} currency={currency} cdfRate={cdfRate} onPrice={setTypedPrice} />
        )}
      </FormScreen>
      <PriceSheet
        visible={!!unpriced}
        onClose={leave}
        name={unpriced?.name ?? ""}
        currency={unpriced?.price.currency ?? currency}
        cdfRate={cdfRate}
        listPrice={unpriced?.price.amount ?? 0}
        onSubmit={(price) => {
          if (unpriced && !isLate() && addToCart(cart, { id: unpriced.id, name: unpriced.name, price }, true))
            toast.show({ message: t("createdAdded", { name: unpriced.name }), tone: "success" });
          leave();
        }}
      />
    </>
  );
}
