import Contact from "lucide-react-native/icons/contact";
import { ListScreen, openRecord, useList, useRights, useSpace } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";
import { dots } from "@/ui/say";
import { contactList, useContactRole } from "./data";

export function ContactsList() {
  const space = useSpace();
  const list = useList(contactList(space));
  const rights = useRights(space, "contacts").data;
  const role = useContactRole();
  return (
    <ListScreen
      list={list}
      texts="erp.contacts.list"
      icon={Contact}
      avatar
      create={rights?.create && { to: `/erp/${space}/contacts/nouveau` }}
    >
      {(contact) => (
        <ListRow
          avatar={contact.name}
          avatarSquare={contact.isCompany}
          title={contact.name}
          subtitle={dots(role(contact), contact.companyName || contact.city)}
          meta={contact.phone}
          onPress={() => openRecord(space, "contact", contact.id)}
        />
      )}
    </ListScreen>
  );
}
