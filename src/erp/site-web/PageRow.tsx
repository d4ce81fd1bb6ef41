import FileText from "lucide-react-native/icons/file-text";
import { useTranslations } from "use-intl";
import type { SitePage } from "@/contract/siteWeb";
import { openPage } from "@/erp/framework";
import { ListRow } from "@/ui/ListRow";

/** A press opens the page as the public sees it. */
export function PageRow({ page }: { page: SitePage }) {
  const t = useTranslations("erp.site-web.pages");
  const { name, path, url, homepage, published } = page;
  return (
    <ListRow
      icon={FileText}
      title={name}
      meta={path}
      pill={homepage ? t("home") : published ? undefined : t("draft")}
      pillTone={homepage ? "info" : "neutral"}
      accessibilityRole="link"
      accessibilityHint={t("openHint")}
      onPress={() => openPage(url)}
    />
  );
}
