import { useRef } from "react";
import { StyleSheet, type TextInput, View } from "react-native";
import { useTranslations } from "use-intl";
import { CITIES, COMPANY_SIZES, SECTORS } from "@/contract/spaceRequest";
import type { TakeoverSummary } from "@/contract/takeoverRules";
import { useErrorMessage } from "@/plateforme/errors";
import { DonneesTrouvees, type InAppTakeover } from "@/plateforme/takeover/DonneesTrouvees";
import { MvOnWeb } from "@/plateforme/takeover/MvOnWeb";
import { RepriseFaite } from "@/plateforme/takeover/RepriseFaite";
import { RepriseMvCarte, type WebsiteTakeover } from "@/plateforme/takeover/RepriseMvCarte";
import { Chip } from "@/ui/Chip";
import { Field } from "@/ui/Field";
import { SelectField } from "@/ui/SelectField";
import { spacing } from "@/ui/theme";
import { Choices } from "./AddressStep";
import { OTHER_CITY } from "./form";
import { StepError } from "./StepError";
import type { StepProps } from "./steps";

/** How company data can be taken over from Mirovia, if at all. */
export type TakeoverRoad = ({ mode: "natif" } & InAppTakeover) | ({ mode: "app" } & WebsiteTakeover) | { mode: "site" };
type CompanyStepProps = StepProps & { road: TakeoverRoad | null; onRemove: () => void };

export function CompanyStep({ draft, set, errors, spot, road, onRemove }: CompanyStepProps) {
  const t = useTranslations("start.company");
  const errorMessage = useErrorMessage();
  const nameField = useRef<TextInput>(null);
  const errorOf = (field: string) => errors[field] && errorMessage(errors[field]);
  const { name, sector, size, cityChoice, otherCity, legal, legalLe, repriseMv } = draft;
  const taken: TakeoverSummary | null = legal && {
    reprise: legal,
    provenance: repriseMv?.provenance ?? null,
    confirmeeLe: repriseMv?.confirmedAt ?? legalLe,
  };
  const shared = { resultat: taken, onRemove, onSkip: () => nameField.current?.focus() };
  const isElsewhere = cityChoice === OTHER_CITY;
  return (
    <>
      {road?.mode === "natif" && <DonneesTrouvees {...road} {...shared} />}
      {road?.mode === "app" && <RepriseMvCarte {...road} {...shared} />}
      {(!road || road.mode === "site") &&
        (taken ? <RepriseFaite resultat={taken} onRemove={onRemove} /> : road && <MvOnWeb />)}
      <View {...spot("name")}>
        <Field
          ref={nameField}
          label={t("name")}
          placeholder={t("namePlaceholder")}
          value={name}
          onChangeText={(text) => set("name", text)}
          maxLength={80}
          autoComplete="organization"
          error={errorOf("name")}
        />
      </View>
      <View {...spot("sector")}>
        <SelectField
          label={t("sector")}
          placeholder={t("sectorPlaceholder")}
          value={sector || null}
          onChange={(value) => set("sector", value)}
          options={SECTORS.map((value) => ({ value, label: t(`sectors.${value}`) }))}
          error={errorOf("sector")}
        />
      </View>
      <View {...spot("size")} style={styles.size}>
        <Choices label={t("size")}>
          {COMPANY_SIZES.map((value) => (
            <Chip
              key={value}
              label={t(`sizes.${value}`)}
              selected={size === value}
              onPress={() => set("size", value)}
            />
          ))}
        </Choices>
        <StepError code={errors.size} />
      </View>
      <View {...spot("city")}>
        <SelectField
          label={t("city")}
          placeholder={t("cityPlaceholder")}
          value={cityChoice || null}
          onChange={(value) => set("cityChoice", value)}
          options={[...CITIES.map((value) => ({ value, label: value })), { value: OTHER_CITY, label: t("otherCity") }]}
          error={isElsewhere ? undefined : errorOf("city")}
        />
      </View>
      {isElsewhere && (
        <Field
          label={t("otherCityLabel")}
          value={otherCity}
          onChangeText={(text) => set("otherCity", text)}
          maxLength={60}
          error={errorOf("city")}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ size: { gap: spacing.sm } });
