import Building2 from "lucide-react-native/icons/building-2";
import { useTranslations } from "use-intl";
import { ListScreen, openRecord, useErpContext, useList, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { supplierList } from "./data";

export function SuppliersList() {
  const t = useTranslations("erp.achats.suppliers");
  const space = useSpace();
  const list = useList(supplierList(space));
  const hasContacts = useErpContext(space).data?.builtins.includes("contacts");
  return (
    <ListScreen list={list} texts="erp.achats.suppliers" icon={Building2} avatar>
      {({ id, name, city, phone, purchaseCount }) => (
        <ListRow
          avatar={name}
          title={name}
          subtitle={dots(city, t("purchases", { count: purchaseCount }))}
          meta={phone ?? undefined}
          onPress={hasContacts ? () => openRecord(space, "contact", id) : undefined}
        />
      )}
    </ListScreen>
  );
}
