import Package from "lucide-react-native/icons/package";
import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { View } from "react-native";
import { useTranslations } from "use-intl";
import type { Named } from "@/contract/fields";
import { Button } from "@/ui/Button";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Sheet } from "@/ui/Sheet";
import { SkeletonList } from "@/ui/SkeletonList";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import type { Found } from "./useScanToCart";

type LookupSheetProps = {
  result?: Found; // stays while the sheet leaves
  visible: boolean;
  onClose(): void;
  canManage: boolean;
  selling: boolean;
  categories?: Named[] | null; // one of them must be chosen
  categoriesLoading?: boolean;
  onCreate(code: string): void;
  onSell(productId: number, categoryId?: number): void;
};

const TEXTS = {
  unknown: { title: "unknownTitle", body: "unknownBody", ask: "askManager" },
  not_in_pos: { title: "notInPosTitle", body: "notInPosBody", ask: "askManagerSell" },
  taken: { title: "takenTitle", body: "takenBody", ask: null },
} as const;

/** A scanned code that this register doesn't sell, and what can be done about it. */
export function LookupSheet({ result, ...props }: LookupSheetProps) {
  if (!result) return null;
  const about = "product" in result ? result.product.name : result.code;
  return <Lookup key={`${result.status} ${about}`} result={result} about={about} {...props} />;
}

function Lookup(props: LookupSheetProps & { result: Found; about: string }) {
  const { result, about, visible, onClose, canManage, selling, categories, categoriesLoading = false } = props;
  const t = useTranslations("erp.caisse.lookup");
  const common = useTranslations("app.ui.common");
  const [chosen, setChosen] = useState<number>();
  const { title, body, ask } = TEXTS[result.status];
  const isHeld = result.status === "not_in_pos"; // by the space, for other registers
  const asksCategory = canManage && isHeld && (categoriesLoading || !!categories?.length);
  const category = categories?.length === 1 ? categories[0]!.id : chosen;
  const hasAction = canManage && result.status !== "taken";
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      dismissible={!selling}
      title={t(title)}
      footer={
        <>
          {hasAction && (
            <Button
              label={t(isHeld ? "sell" : "create")}
              icon={isHeld ? Store : Package}
              loading={selling}
              disabled={asksCategory && (categoriesLoading || !category)}
              onPress={() =>
                result.status === "not_in_pos" ? props.onSell(result.product.id, category) : props.onCreate(about)
              }
            />
          )}
          <Button
            label={common("close")}
            variant={hasAction ? "ghost" : "neutral"}
            size={hasAction ? "md" : "lg"}
            disabled={selling}
            onPress={onClose}
          />
        </>
      }
    >
      <T color={colors.inkSoft}>{t(body, { code: about, name: about })}</T>
      {asksCategory && (
        <Categories
          categories={categoriesLoading ? undefined : (categories ?? [])}
          chosen={category}
          disabled={selling}
          onChoose={setChosen}
        />
      )}
      {!canManage && ask && (
        <T variant="small" color={colors.mutedForeground}>
          {t(ask)}
        </T>
      )}
    </Sheet>
  );
}

type CategoriesProps = {
  categories?: Named[]; // none: they are on their way
  chosen?: number;
  disabled: boolean;
  onChoose(id: number): void;
};

function Categories({ categories, chosen, disabled, onChoose }: CategoriesProps) {
  const t = useTranslations("erp.caisse");
  return (
    <View style={{ gap: spacing.sm }}>
      <T variant="smallStrong">{t("lookup.chooseCategory")}</T>
      {categories ? (
        <View role="radiogroup" aria-label={t("article.category")}>
          <ListGroup inset={16}>
            {categories.map(({ id, name }) => (
              <ListRow
                key={id}
                title={name}
                selected={id === chosen}
                accessibilityRole="radio"
                disabled={disabled}
                onPress={() => onChoose(id)}
              />
            ))}
          </ListGroup>
        </View>
      ) : (
        <SkeletonList rows={2} avatar={false} />
      )}
    </View>
  );
}
