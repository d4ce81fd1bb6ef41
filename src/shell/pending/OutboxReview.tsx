import { useState } from "react";
import { useTranslations } from "use-intl";
import { canRetry, isLocked, isStoppedSale, type OutboxItem } from "@/offline/outbox/records";
import { useOutbox } from "@/offline/outbox/useOutbox";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { Section } from "@/ui/Section";
import { ReviewItem } from "./ReviewItem";

/** How many writes somebody must look into. */
export function useToReview(): number {
  const { failed, inflight } = useOutbox();
  return failed.length + inflight.filter(isStoppedSale).length;
}

/** The writes that the server refused, each with what can be done about it. */
export function OutboxReview({ title }: { title?: string }) {
  const t = useTranslations("app.ui.review");
  const { failed, inflight, retry, dismiss } = useOutbox();
  const sales = inflight.filter(isStoppedSale);
  const [asked, setAsked] = useState<OutboxItem>(); // stays while the sheet closes over its label
  const [isAsking, setAsking] = useState(false);
  const ask = (id: string) => {
    setAsked(failed.find((item) => item.id === id));
    setAsking(true);
  };
  return (
    <>
      {failed.length + sales.length > 0 && (
        <Section title={title ?? t("title")} description={failed.some(canRetry) ? t("lead") : undefined}>
          {sales.map(({ id, label, request: { path }, outcome: { error, at } }) => (
            <ReviewItem
              key={id}
              item={{ id, label, path, lastError: error, failedAt: at }}
              note={t(canRetry({ lastError: error }) ? "sale" : "saleUnknown")}
            />
          ))}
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
        message={t(asked && !canRetry(asked) ? "dismissUnknown" : "dismissBody", { label: asked?.label ?? "" })}
        confirmLabel={t("dismiss")}
        tone="danger"
        onConfirm={() => {
          if (asked) dismiss(asked.id);
        }}
      />
    </>
  );
}
