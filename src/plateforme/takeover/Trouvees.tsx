import ExternalLink from "lucide-react-native/icons/external-link";
import { useState } from "react";
import { View } from "react-native";
import { useFormatter, useTranslations } from "use-intl";
import type { CompanyField } from "@/contract/legal";
import type { MvFoundCompany, MvFoundData } from "@/contract/takeover";
import {
  type CompanyTakeover,
  champsConfirmes,
  cochesDeLaListe,
  type Fields,
  nombreCoches,
  ORDRE_CHAMPS_REPRISE,
  provenanceDeLaListe,
} from "@/contract/takeoverRules";
import { openPage } from "@/erp/framework/openOutside";
import { ChoiceRow } from "@/plateforme/ChoiceRow";
import { Button } from "@/ui/Button";
import { FieldFrame } from "@/ui/FieldFrame";
import { ListGroup } from "@/ui/ListGroup";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { LigneTrouvee } from "./LigneTrouvee";
import { Remarque } from "./parts";

type Found = Extract<MvFoundData, { statut: "trouvees" }>;
type TrouveesProps = {
  data: Found;
  onApply: (taken: CompanyTakeover) => void;
  onCancel: () => void;
  onAutoriser: (page: string) => void;
};
type Changes = { edits: Fields; unticked: Partial<Record<CompanyField, boolean>> };
const NONE: Changes = { edits: {}, unticked: {} };

/** What Mirovia knows of the person's companies: which one, which values, corrected or not. */
export function Trouvees({ data, onApply, onCancel, onAutoriser }: TrouveesProps) {
  const t = useTranslations("start.company.mv");
  const [chosen, choose] = useState(0);
  const [changes, setChanges] = useState<Record<string, Changes>>({}); // by company: another one in between keeps them
  const [error, setError] = useState<"none" | "format">();
  const { espaces, lienPartagerAussi, aRenouveler, lienRenouveler, lienGerer } = data;
  const company = espaces[chosen] ?? espaces[0];
  if (!company) return <Nothing onCancel={onCancel} />;

  const { edits, unticked } = changes[company.espace] ?? NONE;
  const ticked = cochesDeLaListe(company, unticked);
  const count = nombreCoches(company, ticked, edits);
  const change = (next: Partial<Changes>) => {
    setError(undefined);
    setChanges((all) => ({ ...all, [company.espace]: { edits, unticked, ...next } }));
  };
  const confirm = () => {
    const result = champsConfirmes(company, edits, ticked);
    if (result.ok) onApply(result.reprise);
    else setError(result.erreur);
  };
  const isServed = company.categorie === "servie" && company.valeurs.length > 0;
  const link = { icon: ExternalLink, variant: "ghost", size: "md" } as const;
  return (
    <>
      <T variant="smallStrong" role="heading" aria-level={3}>
        {t("found.title")}
      </T>
      <T variant="caption" color={colors.mutedForeground}>
        {t("found.lead")}
      </T>
      {espaces.length > 1 && (
        <FieldFrame label={t("found.choose")}>
          <View role="radiogroup" aria-label={t("found.choose")}>
            <ListGroup inset={16}>
              {espaces.map(({ espace, titre }, index) => (
                <ChoiceRow
                  key={espace}
                  value={espace}
                  kind="radio"
                  title={titre}
                  checked={espace === company.espace}
                  onToggle={() => {
                    setError(undefined);
                    choose(index);
                  }}
                />
              ))}
            </ListGroup>
          </View>
        </FieldFrame>
      )}
      {!isServed && <WhyNothing company={company} />}
      {isServed && <Source company={company} />}
      {isServed &&
        ORDRE_CHAMPS_REPRISE.map((champ) => {
          const value = company.valeurs.find((one) => one.champ === champ);
          if (!value) return null;
          return (
            <LigneTrouvee
              key={`${company.espace} ${champ}`}
              valeur={value}
              saisie={edits[champ]}
              coche={ticked[champ] ?? false}
              onSaisie={(text) => change({ edits: { ...edits, [champ]: text } })}
              onCoche={() => change({ unticked: { ...unticked, [champ]: !unticked[champ] } })}
            />
          );
        })}
      <NonPartages fields={company.nonPartages} />
      {company.nonPartages.length > 0 && lienPartagerAussi && (
        <Button label={t("shareMore")} {...link} onPress={() => onAutoriser(lienPartagerAussi)} />
      )}
      {aRenouveler > 0 && <Remarque>{t("renew.text", { count: aRenouveler })}</Remarque>}
      {aRenouveler > 0 && lienRenouveler && (
        <Button label={t("renew.link")} {...link} onPress={() => onAutoriser(lienRenouveler)} />
      )}
      {error && (
        <T variant="small" color={colors.danger} role="alert">
          {t(`invalid.${error}`)}
        </T>
      )}
      {isServed && (
        <Button
          label={t("apply", { count: String(count) })}
          accessibilityLabel={t("applyLabel", { count })}
          disabled={count === 0}
          onPress={confirm}
        />
      )}
      <Button label={t("cancel")} variant="neutral" size="md" onPress={onCancel} />
      {lienGerer && <Button label={t("manage")} {...link} onPress={() => openPage(lienGerer)} />}
    </>
  );
}

function Nothing({ onCancel }: { onCancel: () => void }) {
  const t = useTranslations("start.company.mv");
  return (
    <>
      <Remarque>{t("state.aucune_donnee")}</Remarque>
      <Button label={t("cancel")} variant="neutral" size="md" onPress={onCancel} />
    </>
  );
}

function WhyNothing({ company: { categorie } }: { company: MvFoundCompany }) {
  const t = useTranslations("start.company.mv.state");
  const key = categorie as Parameters<typeof t.has>[0];
  return <Remarque>{t(t.has(key) ? key : "aucune_donnee")}</Remarque>;
}

function Source({ company }: { company: MvFoundCompany }) {
  const t = useTranslations("start.company.mv");
  const format = useFormatter();
  const found = provenanceDeLaListe(company.valeurs);
  if (!found) return null;
  const { sourceNom: source, majLe, portee } = found;
  const date = majLe && format.dateTime(Date.parse(majLe), { dateStyle: "medium" });
  return (
    <T variant="caption" color={colors.mutedForeground}>
      {date ? t(portee === "section" ? "sourceSection" : "sourceDate", { date, source }) : t("sourceOnly", { source })}
    </T>
  );
}

function NonPartages({ fields }: { fields: CompanyField[] }) {
  const t = useTranslations("start.company.mv");
  if (!fields.length) return null;
  const names = fields.map((field) => t(`fields.${field}`)).join(", ");
  return (
    <T variant="caption" color={colors.mutedForeground}>
      {t("notShared", { fields: names.replace(/\.$/, "") })}
    </T>
  );
}
