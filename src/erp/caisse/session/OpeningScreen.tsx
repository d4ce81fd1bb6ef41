import { router } from "expo-router";
import LockOpen from "lucide-react-native/icons/lock-open";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { CaisseConfig, CaisseSession } from "@/contract/caisse";
import { KeepTyped, StateScreen, useErpContext } from "@/erp/framework";
import { useConnectivity } from "@/offline/connectivity";
import { useIntentKeys } from "@/offline/outbox/useOutbox";
import type { WriteResult } from "@/offline/outbox/writes";
import { queryClient } from "@/offline/queryClient";
import { useAsker } from "@/offline/useAsker";
import { Button } from "@/ui/Button";
import { EmptyState } from "@/ui/EmptyState";
import { MoneyField } from "@/ui/MoneyField";
import { Screen } from "@/ui/Screen";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { caisseHref } from "../caisseHref";
import { useCaisseConfig } from "../data";
import { success } from "../haptics";
import { Notice } from "../Notice";
import { openSession, putSession, refreshCaisse } from "../requests";
import { useCaisseError } from "../useCaisseError";
import { useCaisseParams } from "../useCaisseParams";
import { useDayTime } from "../useDayTime";
import { SessionNote } from "./SessionNote";

/** Counts what lies in the drawer, and opens the register. */
export function OpeningScreen() {
  const t = useTranslations("erp.caisse.open");
  const { space, configId } = useCaisseParams();
  const query = useCaisseConfig(space, configId);
  const { data: register } = query;
  if (!register) return <StateScreen query={query} title={t("title")} rows={2} />;
  const isOpen = register.session?.state === "opened";
  return isOpen ? <AlreadyOpen space={space} register={register} /> : <Opening space={space} register={register} />;
}

type OpeningProps = { space: string; register: CaisseConfig };

const sellHref = (space: string, { id, restaurant }: CaisseConfig) =>
  restaurant ? caisseHref.floor(space, id) : caisseHref.sale(space, id);

function AlreadyOpen({ space, register }: OpeningProps) {
  const t = useTranslations("erp.caisse.open");
  const { name = "", userName: user = "", startAt } = register.session ?? {};
  const { time, date } = useDayTime()(startAt);
  return (
    <Screen back title={t("title")} eyebrow={register.name}>
      <EmptyState
        icon={LockOpen}
        title={t("alreadyTitle", { name })}
        body={date ? t("alreadyBodyOn", { user, date, time }) : t("alreadyBody", { user, time })}
        action={{
          label: t(register.restaurant ? "toFloor" : "toSale"),
          onPress: () => router.replace(sellHref(space, register)),
        }}
      />
    </Screen>
  );
}

function Opening({ space, register }: OpeningProps) {
  const t = useTranslations("erp.caisse.open");
  const network = useTranslations("erp.caisse.online");
  const { format } = useMoneyFormat();
  const { online } = useConnectivity();
  const cdfRate = useErpContext(space).data?.company.cdfRate;
  const [edited, setEdited] = useState<number | null>(); // undefined: as counted at the last closing
  const [notes, setNotes] = useState("");
  const { isBusy, failure, open } = useOpening(space, register);
  const { cashControl, currency, lastClosing } = register;
  const last = lastClosing.cash;
  const cash = edited === undefined ? last.amount : edited;
  return (
    <Screen
      back
      title={t("title")}
      eyebrow={register.name}
      lead={t(cashControl ? "lead" : "noCashControl")}
      footer={
        <>
          {failure && (
            <T variant="small" color={colors.danger} role="alert">
              {failure}
            </T>
          )}
          <Button
            size="xl"
            icon={LockOpen}
            label={dots(t("submit"), !online && network("required"))}
            loading={isBusy}
            disabled={!online || (cashControl && cash === null)}
            onPress={() => void open(cash ?? 0, notes.trim())}
          />
        </>
      }
    >
      <KeepTyped typed={(edited !== undefined || !!notes.trim()) && !isBusy} />
      {!online && <Notice>{network("open")}</Notice>}
      {cashControl && (
        <MoneyField
          label={t("cash")}
          value={cash}
          onChange={setEdited}
          currency={currency}
          cdfRate={cdfRate}
          hint={t("lastClosing", { amount: format(last.amount, last.currency) })}
          editable={!isBusy}
        />
      )}
      <SessionNote
        label={t("notes")}
        placeholder={t("notesPlaceholder")}
        value={notes}
        onChange={setNotes}
        editable={!isBusy}
      />
    </Screen>
  );
}

function useOpening(space: string, register: CaisseConfig) {
  const t = useTranslations("erp.caisse.open");
  const errorText = useCaisseError();
  const asker = useAsker();
  const keys = useIntentKeys();
  const [isBusy, setBusy] = useState(false);
  const [failure, setFailure] = useState<string>();
  const open = async (openingCash: number, notes: string) => {
    setBusy(true);
    setFailure(undefined);
    const asked = asker();
    const finish = (result: WriteResult<CaisseSession>) => {
      if (asked.isOver()) return;
      if (result.status === "sent") putSession(space, register, result.data);
      success();
      toast.show({ message: t("opened"), tone: "success" });
      if (asked.isInFront()) router.replace(sellHref(space, register));
    };
    const refuse = (refusal: unknown) => setFailure(errorText(refusal));
    await openSession(space, register.id, { openingCash, notes }, keys).then(finish, refuse);
    // After a failure too: somebody else may have opened the register, or the answer alone was lost.
    void refreshCaisse(queryClient, space);
    setBusy(false);
  };
  return { isBusy, failure, open };
}
