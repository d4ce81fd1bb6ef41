import ClipboardList from "lucide-react-native/icons/clipboard-list";
import { useTranslations } from "use-intl";
import type { BomSummary } from "@/contract/fabrication";
import { ListScreen, openRecord, useGroupTexts, useList, useQuantity, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { bomList } from "./data";

export function BomsList() {
  const space = useSpace();
  return (
    <ListScreen list={useList(bomList(space))} texts="erp.fabrication.boms" icon={ClipboardList}>
      {(bom) => <BomRow space={space} bom={bom} />}
    </ListScreen>
  );
}

function BomRow({ space, bom }: { space: string; bom: BomSummary }) {
  const t = useTranslations("erp.fabrication.boms");
  const types = useGroupTexts("erp.fabrication.boms.type");
  const number = useQuantity();
  const { id, product, productCode, reference, type, quantity, uom, decimals, components } = bom;
  return (
    <ListRow
      icon={ClipboardList}
      title={product}
      subtitle={dots(productCode, t("components", { count: components }))}
      meta={reference ?? undefined}
      pill={type === "normal" ? undefined : types(type)}
      value={number(quantity, decimals)}
      valueCaption={uom}
      onPress={() => openRecord(space, "bom", id)}
    />
  );
}
