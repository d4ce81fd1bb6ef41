import { Image } from "expo-image";
import Boxes from "lucide-react-native/icons/boxes";
import ScanLine from "lucide-react-native/icons/scan-line";
import Tag from "lucide-react-native/icons/tag";
import { StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import type { CaisseArticleForm } from "@/contract/caisse";
import { type Form, FormChoice, FormMoney, FormPicture, FormSwitch, FormText } from "@/erp/framework";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { ListGroup } from "@/ui/ListGroup";
import { useScanner } from "@/ui/scanner/useScanner";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { type ArticleValues, BARCODE_MAX, NEW_CATEGORY, NO_CATEGORY, noCategory } from "./articleValues";

type ArticleFieldsProps = {
  form: Form<ArticleValues>;
  about: CaisseArticleForm; // what this register asks of its products
  currency: string;
  cdfRate?: number | null;
  onPrice(price: number | null): void;
};

export function ArticleFields({ form, about, currency, cdfRate, onPrice }: ArticleFieldsProps) {
  const t = useTranslations("erp.caisse.article");
  const { askPrice, categoryId } = form.values;
  const disabled = form.submitting;
  const managers = about.priceControl === "managers" ? ` ${t("askPriceManagers")}` : "";
  return (
    <>
      <FormPicture form={form} name="photo">
        {(uri) => (uri ? <Image source={{ uri }} contentFit="cover" style={StyleSheet.absoluteFill} /> : null)}
      </FormPicture>
      <FormText form={form} name="name" required disabled={disabled} />
      {!askPrice && (
        <FormMoney
          form={form}
          name="price"
          required
          hint={t(about.taxIncluded ? "priceHintTtc" : "priceHintHt")}
          currency={currency}
          cdfRate={cdfRate}
          disabled={disabled}
          onChange={onPrice}
        />
      )}
      <ListGroup>
        <FormSwitch form={form} name="askPrice" icon={Tag} hint={t("askPriceHint") + managers} disabled={disabled} />
      </ListGroup>
      {categoryId === NEW_CATEGORY ? <NewCategory form={form} about={about} /> : <Category form={form} about={about} />}
      <Codes form={form} />
      <ListGroup>
        <FormSwitch form={form} name="trackStock" icon={Boxes} disabled={disabled} />
      </ListGroup>
      <T variant="caption" color={colors.mutedForeground}>
        {about.defaultTaxes.length ? t("taxes", { taxes: about.defaultTaxes.join(", ") }) : t("noTaxes")}
      </T>
    </>
  );
}

type CategoryProps = Pick<ArticleFieldsProps, "form" | "about">;

function Category({ form, about }: CategoryProps) {
  const t = useTranslations("erp.caisse.article");
  const { categories, limitedCategories, canCreateCategory } = about;
  const parentOf = (id: number | null) => categories.find((category) => category.id === id)?.name;
  return (
    <FormChoice
      form={form}
      name="categoryId"
      text="category"
      required={limitedCategories}
      disabled={form.submitting}
      options={[
        ...(limitedCategories ? [] : [{ value: NO_CATEGORY, label: t("noCategory") }]),
        ...categories.map(({ id, name, parentId }) => ({ value: id, label: name, description: parentOf(parentId) })),
        // Where only some categories are sold, a new one isn't among them.
        ...(canCreateCategory && !limitedCategories ? [{ value: NEW_CATEGORY, label: t("newCategory") }] : []),
      ]}
    />
  );
}

function NewCategory({ form, about }: CategoryProps) {
  const t = useTranslations("erp.caisse.article");
  return (
    <>
      <FormText form={form} name="newCategory" text="newCategoryName" autoFocus disabled={form.submitting} />
      <Button
        label={t("existingCategory")}
        variant="ghost"
        size="md"
        disabled={form.submitting}
        onPress={() => form.set("categoryId", noCategory(about))}
      />
    </>
  );
}

function Codes({ form }: Pick<ArticleFieldsProps, "form">) {
  const t = useTranslations("erp.caisse.article");
  const { scan } = useScanner();
  const disabled = form.submitting;
  const scanBarcode = async () => {
    const result = await scan({ title: t("scanBarcode") });
    if (result) form.set("barcode", result.code.trim().slice(0, BARCODE_MAX));
  };
  return (
    <>
      <FormText
        form={form}
        name="barcode"
        kind="exact"
        disabled={disabled}
        trailing={
          <IconButton
            icon={ScanLine}
            label={t("scanBarcode")}
            variant="ghost"
            disabled={disabled}
            onPress={scanBarcode}
          />
        }
      />
      <FormText form={form} name="code" kind="code" disabled={disabled} />
    </>
  );
}
