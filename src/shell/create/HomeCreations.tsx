import { useTranslations } from "use-intl";
import { useCurrentSpace } from "@/core/auth";
import { useErpContext } from "@/erp/framework/space";
import { useSheet } from "@/erp/framework/useSheet";
import { domainsOf } from "@/shell/domains/registry";
import { CreateSheet } from "./CreateSheet";
import { hasCreations } from "./creations";
import { useCreateAction } from "./useCreateAction";

/** For the home: its create button offers everything that one may make in the space. */
export function HomeCreations() {
  const t = useTranslations("app.coque.create");
  const { space } = useCurrentSpace();
  const subdomain = space?.status === "active" ? space.subdomain : "";
  const { data } = useErpContext(subdomain);
  const sheet = useSheet();
  const domains = domainsOf(data);
  useCreateAction(hasCreations(domains, data?.create) ? { label: t("title"), onPress: sheet.open } : null);
  return <CreateSheet visible={sheet.visible} onClose={sheet.onClose} space={subdomain} domains={domains} />;
}
