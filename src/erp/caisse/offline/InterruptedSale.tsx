import { useEffect, useState } from "react";
import { useTranslations } from "use-intl";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "@/ui/Button";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import type { CaisseCart } from "../cart/cart";
import { cart } from "../cart/carts";
import { useOfflineEntry } from "../data";
import { Notice } from "../Notice";
import { tellTill } from "../tellTill";

type InterruptedSaleProps = { space: string; cartKey: string; sale: CaisseCart };

/** The phone stopped while it noted an offline sale: did the space receive it? Only a clear no gives the cart back unasked. */
export function InterruptedSale({ space, cartKey, sale }: InterruptedSaleProps) {
  const t = useTranslations("erp.caisse.offline");
  const { online } = useConnectivity();
  const entry = useOfflineEntry(space, sale.queuedSale, online);
  const [isAsking, setAsking] = useState(false);
  // What is read again may say otherwise by now.
  const known = online && !entry.isFetching && !entry.isError ? entry.data?.known : undefined;
  const received = t("interruptedReceived");
  useEffect(() => {
    if (!known) return;
    cart.clear(cartKey);
    tellTill(received, "success");
  }, [known, cartKey, received]);

  const resume = () => sale.held && cart.restore(cartKey, sale.held);
  if (known) return null;
  if (online && entry.isFetching) return <Notice tone="info">{t("interruptedChecking")}</Notice>;
  const isLost = known === false;
  return (
    <>
      <Notice
        tone="attention"
        action={
          <Button label={t("resume")} variant="neutral" size="md" onPress={isLost ? resume : () => setAsking(true)} />
        }
      >
        {t(isLost ? "interruptedNotReceived" : "interruptedUnsure")}
      </Notice>
      <ConfirmSheet
        visible={isAsking}
        onClose={() => setAsking(false)}
        title={t("resumeTitle")}
        message={t("resumeBody")}
        confirmLabel={t("resumeConfirm")}
        tone="danger"
        onConfirm={resume}
      />
    </>
  );
}
