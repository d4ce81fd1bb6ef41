import { router } from "expo-router";
import CloudUpload from "lucide-react-native/icons/cloud-upload";
import { useTranslations } from "use-intl";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";

/** The way to what waits to be sent; nothing while nothing waits. */
export function PendingSendsLink() {
  const t = useTranslations("app.coque.activities");
  const { pending, inflight } = useOutbox();
  const count = pending + inflight.filter(({ outcome }) => !outcome).length;
  if (!count) return null;
  return (
    <ListGroup>
      <ListRow
        icon={CloudUpload}
        title={t("pendingSends")}
        subtitle={t("pendingSendsHint")}
        subtitleLines={0} // all of it
        count={count}
        onPress={() => router.push("/activite/envois")}
      />
    </ListGroup>
  );
}
