import { router, useLocalSearchParams } from "expo-router";
import Building2 from "lucide-react-native/icons/building-2";
import Send from "lucide-react-native/icons/send";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import { carteMvPresente } from "@/contract/card";
import { type AppSlug, isAppSlug, requiresTransitively, resolveSelection, unavailableApps } from "@/contract/catalogue";
import type { AppRequest } from "@/contract/requests";
import type { Space } from "@/contract/spaces";
import { KeepTyped } from "@/erp/framework/form/KeepTyped";
import { decidedWrite } from "@/erp/framework/writes/decidedWrite";
import { useConnectivity } from "@/offline/connectivity";
import type { WriteResult } from "@/offline/outbox/writes";
import { refreshed } from "@/offline/reads";
import { useAsker } from "@/offline/useAsker";
import { AppChecklist } from "@/plateforme/AppChecklist";
import type { ChoiceState } from "@/plateforme/ChoiceRow";
import { tellIfAway, useErrorMessage } from "@/plateforme/errors";
import { PLATFORM_KEYS, useAppRequests, useCatalog, useOwnerSpace } from "@/plateforme/reads";
import { SubscriptionSlip } from "@/plateforme/SubscriptionSlip";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { Button } from "@/ui/Button";
import { useDeciding } from "@/ui/deciding";
import { Field } from "@/ui/Field";
import { Screen } from "@/ui/Screen";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { MissingSpace } from "./MissingSpace";

const MESSAGE_MAX = 1000;

/** Apps to ask for, and what the space costs with them. */
export function AddApps() {
  const { subdomain = "" } = useLocalSearchParams<{ subdomain: string }>();
  const t = useTranslations("erp.plateforme.add");
  const { query, space } = useOwnerSpace(subdomain);
  if (space) return <Choosing space={space} />;
  return <MissingSpace query={query} title={t("title")} empty={{ icon: Building2, title: t("missing") }} />;
}

function Choosing({ space }: { space: Space }) {
  const t = useTranslations("erp.plateforme.add");
  const requestTexts = useTranslations("account.appRequests");
  const { online } = useConnectivity();
  const { catalog } = useCatalog();
  const { companyName, subdomain, solution, apps: installed } = space;
  const { app } = useLocalSearchParams<{ app?: string }>();
  const [asked] = useState<AppSlug[]>(isAppSlug(app) ? [app] : []);
  const [chosen, setChosen] = useState(asked);
  const off = unavailableApps(catalog.availability);
  const picked = chosen.filter((slug) => !off.has(slug)); // one may be switched off after it was ticked
  const [message, setMessage] = useState("");
  const { send, isSending, error, clearError } = useRequest(space);
  useDeciding(true);
  const stateOf = useStates(space, picked, off);
  const isNew = (slug: AppSlug) => !installed.includes(slug);
  const { apps, added } = resolveSelection(picked);
  const wanted = apps.filter(isNew);
  const toggle = (slug: AppSlug) => {
    clearError();
    setChosen((now) => (now.includes(slug) ? now.filter((one) => one !== slug) : [...now, slug]));
  };
  return (
    <Screen
      back
      eyebrow={companyName}
      title={requestTexts("title")}
      lead={requestTexts("lead", { subdomain: addressOf(subdomain) })}
      footer={
        <>
          {error && (
            <T variant="small" color={colors.danger} role="alert">
              {error}
            </T>
          )}
          <Button
            label={requestTexts("submit", { count: wanted.length })}
            icon={Send}
            loading={isSending}
            disabled={!wanted.length || !online}
            onPress={() => send({ apps: picked, message })}
          />
          {!online && (
            <T variant="caption" color={colors.mutedForeground} style={styles.centred}>
              {t("offline")}
            </T>
          )}
        </>
      }
    >
      <KeepTyped typed={(!!message.trim() || chosen.join() !== asked.join()) && !isSending} />
      <AppChecklist apps={catalog.apps} stateOf={stateOf} onToggle={toggle} />
      <Section title={t("preview")}>
        <SubscriptionSlip
          kind={t("kind")}
          subdomain={subdomain}
          issuer={companyName}
          solution={solution}
          apps={[...installed, ...wanted]}
          added={added.filter(isNew)}
          before={{ solution, apps: installed }}
          cdfRate={catalog.pricing.usdToCdf}
          mvOffer={carteMvPresente(space)}
        />
      </Section>
      <Field
        label={requestTexts("message")}
        placeholder={requestTexts("messagePlaceholder")}
        value={message}
        onChangeText={setMessage}
        editable={!isSending}
        maxLength={MESSAGE_MAX}
        multiline
      />
      <T variant="caption" color={colors.mutedForeground}>
        {t("how")}
      </T>
    </Screen>
  );
}

/** How each app stands; those that others need are ticked for the person. */
function useStates(space: Space, picked: AppSlug[], off: Set<AppSlug>): (slug: AppSlug) => ChoiceState {
  const { id, apps, installing } = space;
  const t = useTranslations("erp.plateforme.add");
  const standing = useTranslations("common.addApps");
  const pending = useTranslations("account.appRequests.status")("pending");
  const names = useTranslations("catalog.apps");
  const requests = useAppRequests().data ?? [];
  const asked = requests.filter(({ spaceId, status }) => spaceId === id && status === "pending");
  const all = resolveSelection(picked).apps;
  const fixed = { checked: true, locked: true };
  return (slug) => {
    if (apps.includes(slug)) return { ...fixed, pill: standing("installed"), pillTone: "success" };
    if (installing.includes(slug)) return { ...fixed, pill: standing("installing"), pillTone: "info" };
    if (asked.some((request) => request.apps.includes(slug))) return { ...fixed, pill: pending };
    if (off.has(slug)) return { checked: false, disabled: true, pill: t("unavailable") };
    if (picked.includes(slug) || !all.includes(slug)) return { checked: picked.includes(slug) };
    const needing = picked.filter((one) => requiresTransitively(one).has(slug)).map((one) => names(`${one}.name`));
    return { ...fixed, pill: t("auto"), pillTone: "info", detail: t("requiredBy", { apps: needing.join(", ") }) };
  };
}

function useRequest({ id, subdomain }: Space) {
  const t = useTranslations("erp.plateforme.add");
  const errors = useTranslations("errors");
  const errorMessage = useErrorMessage();
  const [isSending, setSending] = useState(false);
  const [error, setError] = useState<string>();
  const asker = useAsker();
  const send = async (body: { apps: AppSlug[]; message: string }) => {
    setSending(true);
    setError(undefined);
    const asked = asker();
    const leave = () => (router.canGoBack() ? router.back() : router.replace(`/plateforme/espaces/${subdomain}`));
    const done = async (result: WriteResult) => {
      if (!asked.isOver()) await refreshed(PLATFORM_KEYS.appRequests);
      if (asked.isOver()) return;
      const reference = result.status === "sent" && (result.data as AppRequest).reference;
      const message = reference ? t("sent", { reference }) : errors("idempotency_write_done");
      toast.show({ message, tone: "success" });
      asked.whenInFront(leave);
    };
    const request = { method: "POST", path: `/spaces/${id}/app-requests`, body };
    const asks = { key: PLATFORM_KEYS.appRequests, refresh: [] };
    await decidedWrite(asks, request, { makes: true }).then(done, (failure) => {
      const message = errorMessage(failure);
      setError(message);
      setSending(false);
      tellIfAway(asked, message);
    });
  };
  return { send, isSending, error, clearError: () => setError(undefined) };
}

const styles = StyleSheet.create({ centred: { textAlign: "center" } });
