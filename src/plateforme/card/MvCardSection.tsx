import { router } from "expo-router";
import BadgeCheck from "lucide-react-native/icons/badge-check";
import CreditCard from "lucide-react-native/icons/credit-card";
import ExternalLink from "lucide-react-native/icons/external-link";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { carteMvPresente, modeCarteMv, numeroCarteMvAffichable } from "@/contract/card";
import type { Space } from "@/contract/spaces";
import { useConnectivity } from "@/offline/connectivity";
import { useCatalog } from "@/plateforme/reads";
import { openWebsite, websiteHost } from "@/plateforme/website";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import type { Icon } from "@/ui/icon";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { MvCardAppNote, MvCardAvis, MvCardCompte, MvCardField } from "./cardFields";
import { useJetonCarte, useJetonLecture } from "./useJetonCarte";
import { useMvCardInput } from "./useMvCardInput";
import { useSaveCard } from "./useSaveCard";

type MvCardSectionProps = { space: Space; ressaisir: boolean };

const HERE = "\u2063"; // where the number stands in its sentence
const openMonEspace = () => openWebsite("/mon-espace");
const DUE = {
  confirmer: { icon: ShieldCheck, ink: colors.primary, title: "confirmTitle", body: "confirmBody" },
  renouveler: { icon: RefreshCw, ink: colors.crimson, title: "renewTitle", body: "renewBody" },
} as const;

/** The Mirovia card that gives a space its free access: added, replaced, or confirmed when the platform asks for it. */
export function MvCardSection({ space, ressaisir }: MvCardSectionProps) {
  const t = useTranslations("account.mvCard");
  const [isOpen, setOpen] = useState(false);
  const holder = useJetonLecture();
  const check = useJetonCarte(holder, { ecran: "espace", subdomain: space.subdomain });
  const { setAvis } = check;
  useEffect(() => {
    if (!ressaisir) return;
    setOpen(true);
    setAvis("ressaisir");
    router.setParams({ carte: undefined }); // a later visit must not open it again
  }, [ressaisir, setAvis]);

  const { catalog } = useCatalog();
  const [numeroDemande, setNumeroDemande] = useState(false);
  const mode = modeCarteMv({ carteSansNumero: catalog.mirovia?.carteSansNumero, numeroDemande });
  const ofAccount = mode === "compte" ? "Account" : "";
  const number = numeroCarteMvAffichable(space);
  const due = space.mvCardAction && DUE[space.mvCardAction]; // none for an action that this build doesn't know
  const form = (
    <CardForm
      space={space}
      mode={mode}
      check={check}
      askNumber={() => setNumeroDemande(true)}
      onClose={() => setOpen(false)}
    />
  );
  if (!carteMvPresente(space)) {
    return (
      <Card>
        <Head icon={CreditCard} ink={colors.primary} title={t("title")} />
        <T variant="small">{t(`body${ofAccount}`)}</T>
        {form}
      </Card>
    );
  }
  if (due) {
    const { icon, ink, title, body } = due;
    const canSend = check.actif || holder.enMemoire() !== null;
    return (
      <Card>
        <Head icon={icon} ink={ink} title={t(title)} />
        <T variant="small">{t(`${body}${ofAccount}`)}</T>
        {number && (
          <T variant="mono" color={colors.mutedForeground}>
            {number}
          </T>
        )}
        {canSend ? (
          form
        ) : (
          <>
            <T variant="small" color={colors.inkSoft}>
              {t("siteOnly", { site: websiteHost() })}
            </T>
            <Button label={t("openSite")} icon={ExternalLink} variant="outline" size="md" onPress={openMonEspace} />
          </>
        )}
      </Card>
    );
  }
  const [before, after] = t("current", { card: HERE }).split(HERE);
  return (
    <Card>
      <View style={styles.row}>
        <CreditCard size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
        <T variant="small" style={styles.text}>
          {number ? (
            <>
              {before}
              <T variant="mono">{number}</T>
              {after}
            </>
          ) : (
            t("currentAccount")
          )}
        </T>
      </View>
      {space.mvCardStatus === "verifiee" && (
        <View style={styles.row}>
          <BadgeCheck size={iconSize.sm} strokeWidth={ICON_STROKE} color={colors.success} aria-hidden />
          <T variant="caption" color={colors.success} style={styles.text}>
            {t(space.mvCardSource === "abonnement" ? "viaSubscription" : "verified")}
          </T>
        </View>
      )}
      {isOpen
        ? form
        : number && <Button label={t("replace")} variant="ghost" size="md" onPress={() => setOpen(true)} />}
    </Card>
  );
}

const Head = ({ icon: Icon, ink, title }: { icon: Icon; ink: string; title: string }) => (
  <View style={styles.row}>
    <Icon size={iconSize.lg} strokeWidth={ICON_STROKE} color={ink} aria-hidden />
    <T variant="heading" role="heading" aria-level={2} style={styles.text}>
      {title}
    </T>
  </View>
);

type CardFormProps = {
  space: Space;
  mode: "numero" | "compte";
  check: ReturnType<typeof useJetonCarte>;
  askNumber: () => void;
  onClose: () => void;
};

function CardForm({ space, mode, check, askNumber, onClose }: CardFormProps) {
  const t = useTranslations("account.mvCard");
  const needsNetwork = useTranslations("erp.plateforme.sessions")("offline");
  const { online } = useConnectivity();
  const { catalog } = useCatalog();
  const input = useMvCardInput();
  const close = () => {
    input.reset();
    onClose();
  };
  const { save, isSaving } = useSaveCard({ space, mode, input, check, askNumber, onSaved: close });
  const isOnFile = carteMvPresente(space);
  const label = () => {
    if (isSaving) return t("saving");
    if (mode === "compte") return t("confirmAccount");
    return t(isOnFile && space.mvCardAction ? "confirm" : "save");
  };
  return (
    <>
      {mode === "compte" ? (
        <MvCardCompte
          erreur={input.error}
          minutes={input.retryMinutes}
          lienCarte={catalog.mirovia?.lienCarte}
          onSaisirNumero={() => {
            askNumber();
            input.setServerError(null);
          }}
        />
      ) : (
        <MvCardField input={input} onEdit={() => check.setAvis(null)} onSubmitEditing={() => online && void save()} />
      )}
      {check.actif && <MvCardAppNote />}
      <MvCardAvis
        avis={check.avis}
        site={input.error === "mv_verification_site_seulement"}
        siteLabel={t("openSite")}
        disabled={!online || isSaving}
        onRetry={() => void save()}
        onChangeAccount={() => void save(true)}
        onSite={openMonEspace}
      />
      <View style={styles.actions}>
        <Button
          label={label()}
          icon={CreditCard}
          size="md"
          loading={isSaving}
          disabled={!online}
          onPress={() => void save()}
          style={styles.action}
        />
        {isOnFile && !space.mvCardAction && (
          <Button
            label={t("cancel")}
            variant="ghost"
            size="md"
            disabled={isSaving}
            onPress={close}
            style={styles.action}
          />
        )}
      </View>
      {!online && (
        <T variant="caption" color={colors.mutedForeground}>
          {needsNetwork}
        </T>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  text: { flex: 1 },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  action: { flexGrow: 1 },
});
