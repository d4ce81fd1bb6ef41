import FileSearch from "lucide-react-native/icons/file-search";
import Lock from "lucide-react-native/icons/lock";
import { useTranslations } from "use-intl";
import { ListScreen, useList, useSpace } from "@/erp/framework";
import { pageList } from "./data";
import { PageRow } from "./PageRow";

export function SitePagesScreen() {
  const t = useTranslations("erp.site-web.pages");
  const list = useList(pageList(useSpace()));
  return (
    <ListScreen
      list={list}
      texts="erp.site-web.pages"
      words={{ title: t("titlePlain"), empty: list.q ? t("noMatch", { q: list.q }) : t("none") }}
      icon={FileSearch}
      avatar
      readOnly
      denied={{ icon: Lock, title: t("forbiddenTitle"), body: t("forbidden") }}
    >
      {(page) => <PageRow page={page} />}
    </ListScreen>
  );
}
