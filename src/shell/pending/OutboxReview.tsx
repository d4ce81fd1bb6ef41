import { useState } from "react";
import { useTranslations } from "use-intl";
import { canRetry, isLocked, type OutboxItem } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { Section } from "@/ui/Section";
import { ReviewItem } from "./ReviewItem";

/** The writes that the server refused, each with what can be done about it. */
export function OutboxReview({ title }: { title?: string }) {
  const t = useTranslations("app.ui.review");
  const { failed, retry, dismiss } = useOutbox();
  const [asked, setAsked] = useState<OutboxItem>(); // stays while the sheet closes over its label
  const [isAsking, setAsking] = useState(false);
  const ask = (item: OutboxItem) => {
    setAsked(item);
    setAsking(true);
  };
  return (
    <>
      {failed.length > 0 && (
        <Section title={title ?? t("title")} description={t("lead")}>
          {failed.map((item) => (
            <ReviewItem
              key={item.id}
              item={item}
              onRetry={canRetry(item) ? retry : undefined}
              onDismiss={isLocked(item) ? undefined : ask}
            />
          ))}
        </Section>
      )}
      <ConfirmSheet
        visible={isAsking}
        onClose={() => setAsking(false)}
        title={t("dismissTitle")}
        message={t("dismissBody", { label: asked?.label ?? "" })}
        confirmLabel={t("dismiss")}
        tone="danger"
        onConfirm={() => {
          if (asked) dismiss(asked.id);
        }}
      />
    </>
  );
}
