import Files from "lucide-react-native/icons/files";
import { useTranslations } from "use-intl";
import type { InvoiceDetail } from "@/contract/facturation";
import { openRecord } from "@/erp/framework";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { useInvoiceStatus } from "./data";
import { documentKeys } from "./documentKind";

/** Warns of other bills of the vendor with the same number. */
export function DuplicateBills({ space, invoice }: { space: string; invoice: InvoiceDetail }) {
  const t = useTranslations("erp.facturation.invoice");
  const statusOf = useInvoiceStatus();
  const { side, duplicateRef } = invoice;
  if (!duplicateRef.length) return null;
  return (
    <Section title={t("duplicateTitle")} description={t("duplicateBody")}>
      <ListGroup>
        {duplicateRef.map(({ id, reference, status }) => {
          const { label, tone } = statusOf({ status, side });
          return (
            <ListRow
              key={id}
              icon={Files}
              iconTone="attention"
              title={reference ?? t(documentKeys(invoice).kind)}
              titleLines={2}
              pill={label}
              pillTone={tone}
              onPress={() => openRecord(space, "invoice", id)}
            />
          );
        })}
      </ListGroup>
    </Section>
  );
}
