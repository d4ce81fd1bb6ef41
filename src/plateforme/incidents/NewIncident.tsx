import { useLocalSearchParams } from "expo-router";
import Building2 from "lucide-react-native/icons/building-2";
import CloudOff from "lucide-react-native/icons/cloud-off";
import Send from "lucide-react-native/icons/send";
import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { isAppSlug } from "@/contract/catalogue";
import { INCIDENT_IMPACTS } from "@/contract/incidents";
import type { Space } from "@/contract/spaces";
import { useCurrentSpace } from "@/core/auth";
import { KeepTyped } from "@/erp/framework/form/KeepTyped";
import { ListFallback } from "@/erp/framework/states";
import { useConnectivity } from "@/offline/connectivity";
import { useErrorMessage } from "@/plateforme/errors";
import { useOwnerSpaces } from "@/plateforme/reads";
import { useAppName } from "@/plateforme/useAppName";
import { addressOf } from "@/shell/spaces/SpaceAddress";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { Field } from "@/ui/Field";
import { FieldFrame } from "@/ui/FieldFrame";
import { Screen } from "@/ui/Screen";
import { SelectField } from "@/ui/SelectField";
import { T } from "@/ui/T";
import { colors, ICON_STROKE, iconSize, radius, spacing } from "@/ui/theme";
import { useReveal } from "@/ui/useReveal";
import { AttachmentPicker, UploadError } from "./AttachmentPicker";
import { useReport } from "./useReport";
import { useUploads } from "./useUploads";

const TITLE_MAX = 120;
const BODY_MAX = 4000;

/** Tells the platform's team of a problem in a space; offline, the report waits on the phone. */
export function NewIncident() {
  const t = useTranslations("erp.plateforme.incidents");
  const title = useTranslations("incidents.report")("title");
  const query = useOwnerSpaces();
  const spaces = (query.data ?? []).filter(({ status }) => status !== "provisioning");
  if (spaces.length) return <ReportForm spaces={spaces} />;
  return (
    <Screen back title={title}>
      <ListFallback query={query} rows={3} empty={{ icon: Building2, title: t("noSpaceTitle"), body: t("noSpace") }} />
    </Screen>
  );
}

/** The space that was asked for, else the one worked in, else the only one. */
function useChosen(spaces: Space[]) {
  const { espace } = useLocalSearchParams<{ espace?: string }>();
  const { space: current } = useCurrentSpace();
  const [chosen, choose] = useState(espace);
  const withId = (id?: string) => spaces.find((space) => space.id === id);
  const space = withId(chosen) ?? withId(current?.id) ?? (spaces.length === 1 ? spaces[0] : undefined);
  return { space, choose };
}

function ReportForm({ spaces }: { spaces: Space[] }) {
  const t = useTranslations("incidents");
  const own = useTranslations("erp.plateforme.incidents");
  const errorMessage = useErrorMessage();
  const { online } = useConnectivity();
  const { space, choose } = useChosen(spaces);
  const { scrollRef, spot, reveal } = useReveal();
  const { values, set, errors, failure, isSending, isTyped, send } = useReport(reveal);
  const uploads = useUploads(values.attachments, (files) => set("attachments", files));
  const errorOf = (field: string) => errors[field] && errorMessage(errors[field]);
  const appName = useAppName();
  const app = space && values.app && space.apps.includes(values.app) ? values.app : null; // another space may lack it
  return (
    <Screen
      back
      title={t("report.title")}
      scrollRef={scrollRef}
      lead={space ? t("report.lead", { subdomain: addressOf(space.subdomain) }) : own("pickSpace")}
      footer={
        <>
          {failure && (
            <T variant="small" color={colors.danger} role="alert">
              {failure}
            </T>
          )}
          <Button
            label={online ? t("report.submit") : own("submitOffline")}
            icon={online ? Send : CloudOff}
            loading={isSending}
            disabled={!space || (online && uploads.isBusy)} // one cut by the network may take minutes to fail
            onPress={() => space && send(space.id, { ...values, app })}
          />
        </>
      }
    >
      <KeepTyped typed={isTyped} />
      {(spaces.length > 1 || !space) && (
        <SelectField
          label={own("space")}
          placeholder={own("pickSpace")}
          value={space?.id}
          onChange={choose}
          options={spaces.map(({ id, companyName, subdomain }) => ({
            value: id,
            label: companyName,
            description: addressOf(subdomain),
          }))}
        />
      )}
      {space && (
        <>
          <View {...spot("title")}>
            <Field
              label={t("report.subject")}
              placeholder={t("report.subjectPlaceholder")}
              value={values.title}
              onChangeText={(text) => set("title", text)}
              editable={!isSending} // what is typed now would not be sent
              maxLength={TITLE_MAX}
              error={errorOf("title")}
            />
          </View>
          <Choices label={t("report.app")}>
            <Chip label={t("report.general")} selected={!app} onPress={() => set("app", null)} />
            {space.apps.filter(isAppSlug).map((slug) => (
              <Chip key={slug} label={appName(slug)} selected={app === slug} onPress={() => set("app", slug)} />
            ))}
          </Choices>
          <Choices label={t("report.impact")}>
            {INCIDENT_IMPACTS.map((impact) => (
              <Chip
                key={impact}
                label={t(`impacts.${impact}`)}
                hint={t(`impactHints.${impact}`)}
                selected={values.impact === impact}
                onPress={() => set("impact", impact)}
              />
            ))}
          </Choices>
          <View {...spot("body")}>
            <Field
              label={t("report.body")}
              placeholder={t("report.bodyPlaceholder")}
              value={values.body}
              onChangeText={(text) => set("body", text)}
              editable={!isSending}
              maxLength={BODY_MAX}
              multiline
              error={errorOf("body")}
            />
          </View>
          <FieldFrame label={t("attachments.label")} error={errorOf("attachments")}>
            {online ? (
              <AttachmentPicker uploads={uploads} disabled={isSending} />
            ) : (
              <>
                <View style={styles.away}>
                  <CloudOff size={iconSize.md} strokeWidth={ICON_STROKE} color={colors.mutedForeground} aria-hidden />
                  <T variant="small" color={colors.mutedForeground} style={styles.text}>
                    {own("attachOffline")}
                  </T>
                </View>
                <UploadError {...uploads} />
              </>
            )}
          </FieldFrame>
        </>
      )}
    </Screen>
  );
}

const Choices = ({ label, children }: { label: string; children: ReactNode }) => (
  <FieldFrame label={label}>
    <View role="radiogroup" aria-label={label} style={styles.chips}>
      {children}
    </View>
  </FieldFrame>
);

const styles = StyleSheet.create({
  chips: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
  away: {
    flexDirection: "row",
    alignItems: "center",
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: radius.lg,
    backgroundColor: colors.muted,
  },
  text: { flex: 1 },
});
