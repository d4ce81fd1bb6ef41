import { useTranslations } from "use-intl";
import { OutboxReview, useToReview } from "@/shell/pending/OutboxReview";
import { PendingSendsLink } from "@/shell/pending/PendingSendsLink";

/** What waits to be sent, and what was refused. */
export function Sends() {
  const t = useTranslations("app.coque.activities");
  const count = useToReview();
  return (
    <>
      <PendingSendsLink />
      <OutboxReview title={count ? t("review", { count }) : undefined} />
    </>
  );
}
