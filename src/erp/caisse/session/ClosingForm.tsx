import Lock from "lucide-react-native/icons/lock";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { CaisseConfig, CaisseSession } from "@/contract/caisse";
import { KeepTyped, useErpContext } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { useIntentKeys } from "@/offline/outbox/useOutbox";
import { queryClient } from "@/offline/queryClient";
import { Button } from "@/ui/Button";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { MoneyField } from "@/ui/MoneyField";
import { Screen } from "@/ui/Screen";
import { dots } from "@/ui/say";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { success } from "../haptics";
import { Notice } from "../Notice";
import { closeSession, putSession, readSession, refreshCaisse } from "../requests";
import { useCaisseError } from "../useCaisseError";
import { useDrawer } from "../useDrawer";
import { useHeldSales } from "../useHeldSales";
import { ClosingNotices } from "./ClosingNotices";
import { ClosingSlip } from "./ClosingSlip";
import { cashGap, isOverLimit } from "./closing";
import { SessionNote } from "./SessionNote";
import { useGapText } from "./useGapText";

type ClosingFormProps = {
  space: string;
  register: CaisseConfig;
  session: CaisseSession;
  onTry(): void; // the closing was sent
};

export function ClosingForm({ space, register, onTry, ...props }: ClosingFormProps) {
  const t = useTranslations("erp.caisse.close");
  const network = useTranslations("erp.caisse.online");
  const { format } = useMoneyFormat();
  const gapText = useGapText();
  const { online } = useConnectivity();
  const { session, waiting } = useDrawer(space, props.session);
  const held = useHeldSales(space, session.id);
  const [counted, setCounted] = useState<number | null>(null);
  const [notes, setNotes] = useState("");
  const [isAsking, setAsking] = useState(false);
  const { failure, close } = useClosing({ space, register, session, onTry });
  const { cashControl, currency, draftCount } = session;
  const gap = cashGap(session, counted);
  const canClose =
    online &&
    !draftCount &&
    !held.waiting &&
    !held.sending &&
    !(cashControl && counted === null) &&
    !isOverLimit(session, gap);
  return (
    <Screen
      back
      title={t("title")}
      eyebrow={session.config.name}
      lead={cashControl ? undefined : t("noCash")}
      footer={
        <>
          {failure && <Notice tone="attention">{failure}</Notice>}
          <Button
            size="xl"
            icon={Lock}
            label={dots(t("submit"), !online && network("required"))}
            disabled={!canClose}
            onPress={() => setAsking(true)}
          />
        </>
      }
    >
      <KeepTyped typed={counted !== null || !!notes.trim()} />
      <ClosingNotices space={space} configId={register.id} session={session} held={held} />
      {cashControl && (
        <CountedField space={space} session={session} counted={counted} gap={gap} onChange={setCounted} />
      )}
      <ClosingSlip space={space} session={session} waiting={waiting} counted={counted} />
      <SessionNote label={t("notes")} value={notes} onChange={setNotes} />
      <ConfirmSheet
        visible={isAsking}
        onClose={() => setAsking(false)}
        title={t("confirmTitle")}
        message={
          gap === null
            ? t("confirmBody")
            : t("confirmBodyCounted", {
                counted: format(counted!, currency),
                difference: gapText({ amount: gap, currency }),
              })
        }
        confirmLabel={t("confirm")}
        onConfirm={() => close(cashControl ? counted : null, notes.trim())}
      />
    </Screen>
  );
}

type CountedFieldProps = Pick<ClosingFormProps, "space" | "session"> & {
  counted: number | null;
  gap: number | null;
  onChange(counted: number | null): void;
};

function CountedField({ space, session, counted, gap, onChange }: CountedFieldProps) {
  const t = useTranslations("erp.caisse.close");
  const { format } = useMoneyFormat();
  const cdfRate = useErpContext(space).data?.company.cdfRate;
  const limit = session.authorizedDifference;
  const amount = limit ? format(limit.amount, limit.currency) : "";
  return (
    <MoneyField
      label={t("counted")}
      value={counted}
      onChange={onChange}
      currency={session.currency}
      cdfRate={cdfRate}
      hint={limit ? t("limit", { amount }) : t("countedHint")}
      error={isOverLimit(session, gap) ? t("limitManager", { amount }) : undefined}
    />
  );
}

function useClosing({ space, register, session, onTry }: ClosingFormProps) {
  const errorText = useCaisseError();
  const keys = useIntentKeys();
  const [failure, setFailure] = useState<string>();
  const close = async (countedCash: number | null, notes: string) => {
    setFailure(undefined);
    onTry();
    await closeSession(space, session.id, { countedCash, notes }, keys)
      .then((result) => (result.status === "sent" ? result.data : readSession(space, session.id)))
      .then((closed) => {
        putSession(space, register, closed);
        success();
      })
      .catch((refusal) => setFailure(errorText(refusal)));
    void refreshCaisse(queryClient, space); // also after a failure: the answer alone may have been lost
  };
  return { failure, close };
}
