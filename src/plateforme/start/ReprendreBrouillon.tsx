import CircleCheck from "lucide-react-native/icons/circle-check";
import CloudOff from "lucide-react-native/icons/cloud-off";
import History from "lucide-react-native/icons/history";
import Split from "lucide-react-native/icons/split";
import { useEffect, useState } from "react";
import { AccessibilityInfo, Pressable, StyleSheet, View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import { isSolutionSlug } from "@/contract/catalogue";
import { type DraftConflict, type DraftContent, type DraftView, depuisBrouillonMobile } from "@/contract/draft";
import { suggestSubdomain } from "@/contract/spaceRequest";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { StatusPill } from "@/ui/StatusPill";
import { dots } from "@/ui/say";
import { surface } from "@/ui/surface";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { OTHER_CITY } from "./form";
import type { useStartDraft } from "./useStartDraft";

type Wizard = Pick<ReturnType<typeof useStartDraft>, "draft" | "partage">;
type Version = "local" | "serveur";
type ReprendreBrouillonProps = Wizard & { conflit: DraftConflict; onSettled: () => void };

const KINDS = {
  reprendre: { icon: History, title: "reprendreTitre" },
  choisir: { icon: Split, title: "choisirTitre" },
  absent: { icon: CloudOff, title: "absentTitre" },
} as const;

/** The account holds another draft than this phone, or none any more: which one goes on? */
export function ReprendreBrouillon({ conflit, draft, partage, onSettled }: ReprendreBrouillonProps) {
  const t = useTranslations("start.brouillon");
  const { icon: Icon, title: key } = KINDS[conflit.type];
  const title = t(key);
  useEffect(() => AccessibilityInfo.announceForAccessibility(title), [title]);
  const here = depuisBrouillonMobile(draft);
  return (
    <Card>
      <View style={styles.head}>
        <View style={styles.disc}>
          <Icon size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
        </View>
        <T variant="heading" role="heading" aria-level={2} style={styles.text}>
          {title}
        </T>
      </View>
      {conflit.type === "reprendre" && <ToResume server={conflit.serveur} partage={partage} onSettled={onSettled} />}
      {conflit.type === "choisir" && <ToChoose conflit={conflit} here={here} partage={partage} onSettled={onSettled} />}
      {conflit.type === "absent" && <Gone here={here} partage={partage} onSettled={onSettled} />}
    </Card>
  );
}

type PartProps = { partage: Wizard["partage"]; onSettled: () => void };

function ToResume({ server, partage, onSettled }: PartProps & { server: DraftView }) {
  const t = useTranslations("start.brouillon");
  const failed = useTranslations("errors")("network");
  const origin = useOrigin();
  const startAgain = () =>
    partage.recommencer(server).then(onSettled, () => toast.show({ message: failed, tone: "danger" }));
  return (
    <>
      <T variant="small">{origin(server)}</T>
      <Resume content={server.contenu} />
      <Kept />
      <Button
        label={t("reprendre")}
        disabled={partage.occupe}
        onPress={() => {
          partage.prendre(server);
          onSettled();
        }}
      />
      <Button label={t("recommencer")} variant="neutral" size="md" loading={partage.occupe} onPress={startAgain} />
    </>
  );
}

type ToChooseProps = PartProps & { conflit: Extract<DraftConflict, { type: "choisir" }>; here: DraftContent };

function ToChoose({ conflit: { serveur, preselection }, here, partage, onSettled }: ToChooseProps) {
  const t = useTranslations("start.brouillon");
  const origin = useOrigin();
  const dateOf = useDate();
  const [chosen, choose] = useState<Version>(preselection);
  const { modifieIci } = partage;
  const versions = {
    local: {
      title: t("iciApp"),
      detail: modifieIci ? t("iciModifie", { date: dateOf(modifieIci) }) : t("iciSansDate"),
      content: here,
    },
    serveur: { title: t("compte"), detail: origin(serveur), content: serveur.contenu },
  };
  const keep = () => {
    if (chosen === "local") return partage.garderIci(serveur);
    partage.prendre(serveur);
    onSettled();
  };
  return (
    <>
      <T variant="small">{t("choisirLead")}</T>
      <View role="radiogroup" aria-label={t("choisirTitre")} style={styles.versions}>
        {(["local", "serveur"] as const).map((version) => {
          const { title, detail, content } = versions[version];
          const badge = version === preselection ? t("plusRecent") : undefined;
          const isChosen = version === chosen;
          return (
            <Pressable
              key={version}
              role="radio"
              aria-checked={isChosen}
              aria-label={[title, detail, badge].filter(Boolean).join(". ")}
              onPress={() => choose(version)}
              style={[styles.version, isChosen && styles.chosen]}
            >
              <View style={styles.head}>
                {isChosen ? (
                  <CircleCheck size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.primary} aria-hidden />
                ) : (
                  <View style={styles.circle} />
                )}
                <T variant="smallStrong" style={styles.text}>
                  {title}
                </T>
                {badge && <StatusPill label={badge} tone="info" size="sm" dot={false} />}
              </View>
              <T variant="caption" color={colors.mutedForeground}>
                {detail}
              </T>
              <Resume content={content} />
            </Pressable>
          );
        })}
      </View>
      <Kept />
      <Button label={t("garder")} disabled={partage.occupe} onPress={keep} />
    </>
  );
}

function Gone({ here, partage, onSettled }: PartProps & { here: DraftContent }) {
  const t = useTranslations("start.brouillon");
  const drop = () => {
    partage.abandonner();
    onSettled();
  };
  return (
    <>
      <T variant="small">{t("absentLead")}</T>
      <Resume content={here} />
      <Kept />
      <Button label={t("absentGarder")} disabled={partage.occupe} onPress={partage.relancer} />
      <Button label={t("abandonner")} variant="neutral" size="md" disabled={partage.occupe} onPress={drop} />
    </>
  );
}

const Kept = () => (
  <T variant="caption" color={colors.mutedForeground}>
    {useTranslations("start.brouillon")("garde")}
  </T>
);

/** A draft in three lines. */
function Resume({ content: { solution, entreprise, adresse } }: { content: DraftContent }) {
  const t = useTranslations("start");
  const names = useTranslations("catalog.solutions");
  const { name, cityChoice, otherCity } = entreprise;
  const city = cityChoice === OTHER_CITY ? otherCity : cityChoice;
  const subdomain = adresse.modifiee ? adresse.subdomain : suggestSubdomain(name);
  const rows = [
    [t("account.activity"), isSolutionSlug(solution) ? names(`${solution}.name`) : ""],
    [t("account.company"), dots(name.trim(), city.trim())],
    [t("account.address"), subdomain && addressOf(subdomain)],
  ];
  return (
    <View style={styles.resume}>
      {rows.map(([label, value]) => (
        <View key={label}>
          <T variant="caption" color={colors.mutedForeground}>
            {label}
          </T>
          <T variant="small" color={value ? undefined : colors.mutedForeground}>
            {value || t("brouillon.aChoisir")}
          </T>
        </View>
      ))}
    </View>
  );
}

function useDate() {
  const format = useFormatter();
  return (date: string) =>
    format.dateTime(Date.parse(date), { day: "numeric", month: "short", hour: "2-digit", minute: "2-digit" });
}
function useOrigin() {
  const t = useTranslations("start.brouillon");
  const dateOf = useDate();
  return ({ appareil, modifieLe }: DraftView) => t("origine", { appareil, date: dateOf(modifieLe) });
}

const styles = StyleSheet.create({
  head: { flexDirection: "row", alignItems: "center", gap: spacing.sm },
  disc: {
    width: 36,
    height: 36,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 18,
    backgroundColor: colors.secondary,
  },
  text: { flex: 1 },
  versions: { gap: spacing.md },
  version: { ...surface, padding: spacing.md, gap: spacing.sm },
  chosen: { borderColor: colors.primary, backgroundColor: colors.tile },
  circle: { width: 20, height: 20, borderRadius: 10, borderWidth: 2, borderColor: colors.input },
  resume: { gap: spacing.sm },
});
