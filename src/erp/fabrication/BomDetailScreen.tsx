import FilePlus2 from "lucide-react-native/icons/file-plus-corner";
import Workflow from "lucide-react-native/icons/workflow";
import { useTranslations } from "use-intl";
import type { BillOfMaterials } from "@/contract/fabrication";
import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import {
  openScreen,
  RecordScreen,
  RowGroup,
  StateScreen,
  useGroupTexts,
  useQuantity,
  useRights,
  useSpace,
} from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { StatusPill } from "@/ui/StatusPill";
import { dots } from "@/ui/say";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipNote, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipQuantityTotal } from "@/ui/slip/SlipQuantityTotal";
import { useBom } from "./data";

/** A recipe: written on the web, read here, and the start of a new order. */
export function BomDetailScreen() {
  const t = useTranslations("erp.fabrication.bom");
  const record = useBom();
  const { space, data: bom } = record;
  const rights = useRights(space, "fabrication").data;
  if (!bom) return <StateScreen record={record} label={t("label")} rows={5} avatar={false} />;

  const { id, type, productId, operations } = bom;
  return (
    <RecordScreen
      record={record}
      label={t("label")}
      actions={[
        {
          key: "manufacture",
          label: t("manufacture"),
          icon: FilePlus2,
          tone: "primary",
          network: "queue",
          hidden: type !== "normal" || !productId || !rights?.create,
          onPress: () => openScreen(`/erp/${space}/fabrication/nouveau?product=${productId}&bom=${id}`),
        },
      ]}
    >
      <BomSlip bom={bom} />
      {operations > 0 && (
        <RowGroup title={t("operationsTitle")}>
          <ListRow
            icon={Workflow}
            iconTone="neutral"
            title={t("operationsBody", { count: operations })}
            titleLines={0}
          />
        </RowGroup>
      )}
    </RecordScreen>
  );
}

function BomSlip({ bom }: { bom: BillOfMaterials }) {
  const t = useTranslations("erp.fabrication.bom");
  const space = useSpace();
  const number = useQuantity();
  const { reference, product, productCode, company, type, lines, quantity, decimals, uom } = bom;
  const typeName = useGroupTexts("erp.fabrication.boms.type")(type);
  return (
    <Slip accessibilityLabel={t("slipLabel", { reference: reference ?? "", product })}>
      <SlipHeader
        kind={t("kind")}
        reference={reference ?? undefined}
        issuer={company}
        issuerDetail={`${space}.${SPACE_DOMAIN}`}
      />
      <SlipDivider />
      <SlipFields>
        <SlipField label={t("product")} value={dots(product, productCode)} />
        {typeName && <SlipField label={t("type")} value={typeName} />}
      </SlipFields>
      <SlipDivider />
      <SlipSection title={t("components")}>
        {lines.map((line) => (
          <LeaderRow
            key={line.id}
            label={line.product}
            quantity={number(line.quantity, line.decimals)}
            value={line.uom}
            detail={line.code ?? undefined}
          />
        ))}
        {!lines.length && <SlipNote>{t("noComponents")}</SlipNote>}
      </SlipSection>
      <SlipDivider solid />
      <SlipQuantityTotal
        label={t("produces")}
        value={number(quantity, decimals)}
        caption={uom}
        status={type !== "normal" && typeName && <StatusPill label={typeName} />}
      />
    </Slip>
  );
}
