import Send from "lucide-react-native/icons/send";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AdminIncidentDetail } from "@/contract/admin";
import type { IncidentStatus } from "@/contract/incidents";
import { useTypedMessage } from "@/erp/framework/writes/useTypedMessage";
import { tellIfAway } from "@/plateforme/errors";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Chip } from "@/ui/Chip";
import { Field } from "@/ui/Field";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { adminPlaces } from "../reads";
import { useTeamStatus } from "../statuses";
import { useAdminWrite } from "../useAdminWrite";
import { type Photo, ReplyPhotos, usePhotoUploads } from "./ReplyPhotos";
import { keepIncident, nextStatuses } from "./StatusActions";

const MESSAGE_MAX = 4000; // letters

/** An answer to the customer, and what the incident becomes with it. */
export function TeamReply({ incident: { id, status, reference } }: { incident: AdminIncidentDetail }) {
  const t = useTranslations("erp.admin.incident");
  const admin = useTranslations("incidents.admin");
  const reply = useTranslations("incidents.reply");
  const statusOf = useTeamStatus("incident");
  const [text, setText] = useState("");
  const [photos, setPhotos] = useState<Photo[]>([]);
  const uploads = usePhotoUploads(setPhotos);
  const [target, setTarget] = useState<IncidentStatus>();
  const [error, setError] = useState<string>();
  const next = nextStatuses(status);
  const chosen = next.find((one) => one === target); // the incident may have come to it meanwhile
  const about = adminPlaces.incident(id);
  useTypedMessage(about.key, text !== "" || photos.length > 0);
  const { run, isRunning } = useAdminWrite<void, AdminIncidentDetail>({
    about,
    makes: true,
    path: `/admin/incidents/${id}/messages`,
    // The target even then: after a lost answer, another body would get another key, and be said twice.
    body: { body: text.trim(), attachments: photos.map((photo) => photo.id), status: target },
    done: reply("sent"),
    onSent: keepIncident,
    onFailed(message, asked) {
      setError(message);
      tellIfAway(asked, dots(reference, message));
    },
  });
  const send = async () => {
    setError(undefined);
    if (!(await run())) return;
    setText("");
    setPhotos((now) => now.filter((photo) => !photos.includes(photo))); // one that arrived since goes with the next
    setTarget(undefined);
  };
  return (
    <Card>
      <T variant="heading" role="heading" aria-level={2}>
        {admin("replyAs")}
      </T>
      <Field
        label={t("message")}
        placeholder={reply("placeholder")}
        hint={status === "resolved" ? t("resolvedHint") : undefined}
        value={text}
        onChangeText={setText}
        editable={!isRunning}
        maxLength={MESSAGE_MAX}
        multiline
      />
      <ReplyPhotos value={photos} onChange={setPhotos} uploads={uploads} disabled={isRunning} />
      <View style={styles.next}>
        <T variant="smallStrong">{admin("andSet")}</T>
        <View role="radiogroup" aria-label={admin("andSet")} style={styles.chips}>
          <Chip label={admin("keep")} selected={!chosen} onPress={() => setTarget(undefined)} />
          {next.map((one) => (
            <Chip key={one} label={statusOf(one).label} selected={one === chosen} onPress={() => setTarget(one)} />
          ))}
        </View>
      </View>
      {error && (
        <T variant="small" color={colors.danger} role="alert">
          {error}
        </T>
      )}
      <Button
        label={reply("send")}
        icon={Send}
        loading={isRunning}
        disabled={uploads.sending.length > 0 || (!text.trim() && !photos.length)}
        onPress={send}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  next: { gap: spacing.sm },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
});
