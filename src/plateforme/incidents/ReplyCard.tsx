import CheckCheck from "lucide-react-native/icons/check-check";
import Send from "lucide-react-native/icons/send";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { IncidentDetail } from "@/contract/incidents";
import { KeepTyped } from "@/erp/framework/form/KeepTyped";
import { readNow } from "@/erp/framework/record/readNow";
import { decidedWrite } from "@/erp/framework/writes/decidedWrite";
import { useTypedMessage } from "@/erp/framework/writes/useTypedMessage";
import { useConnectivity } from "@/offline/connectivity";
import type { WriteRequest } from "@/offline/outbox/records";
import { queryClient } from "@/offline/queryClient";
import { putAnswer, refreshed } from "@/offline/reads";
import { type Asked, useAsker } from "@/offline/useAsker";
import { tellIfAway, useErrorMessage } from "@/plateforme/errors";
import { PLATFORM_KEYS } from "@/plateforme/reads";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Field } from "@/ui/Field";
import { dots } from "@/ui/say";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { AttachmentPicker } from "./AttachmentPicker";
import { type Attachment, useUploads } from "./useUploads";

type Action = "send" | "resolve";

const MESSAGE_MAX = 4000;

async function write(id: string, request: WriteRequest, makes: true | undefined, asked: Asked): Promise<void> {
  const incident = { path: `/incidents/${id}`, key: PLATFORM_KEYS.incident(id), refresh: [PLATFORM_KEYS.incidents] };
  const isResolved = async () => (await readNow<IncidentDetail>(incident)).status === "resolved"; // the team may have reopened it
  const result = await decidedWrite(incident, request, { makes, wasApplied: makes ? undefined : isResolved });
  if (asked.isOver()) return;
  if (result.status === "sent") putAnswer(incident.key, result.data);
  else void refreshed(incident.key);
  void queryClient.invalidateQueries({ queryKey: PLATFORM_KEYS.incidents, exact: true });
}

/** An answer to the platform's team, or the word that all is well again. Both need the network. */
export function ReplyCard({ incident: { id, status, reference } }: { incident: IncidentDetail }) {
  const t = useTranslations("incidents.reply");
  const offline = useTranslations("erp.plateforme.incidents")("replyOffline");
  const errorMessage = useErrorMessage();
  const { online } = useConnectivity();
  const [text, setText] = useState("");
  const [files, setFiles] = useState<Attachment[]>([]);
  const uploads = useUploads(files, setFiles);
  const asker = useAsker();
  const [running, setRunning] = useState<Action>();
  const [failed, setFailed] = useState<{ action: Action; message: string }>();
  const isResolved = status === "resolved";
  const error = failed?.action === "resolve" && isResolved ? undefined : failed?.message; // it was done after all
  const isOff = !!running || !online;
  useTypedMessage(PLATFORM_KEYS.incident(id), text !== "" || files.length > 0);

  const run = async (action: Action) => {
    setRunning(action);
    setFailed(undefined);
    const request =
      action === "send"
        ? { path: `/incidents/${id}/messages`, body: { body: text, attachments: files.map((file) => file.id) } }
        : { path: `/incidents/${id}/resolve` };
    const asked = asker();
    const done = () => {
      if (asked.isOver()) return;
      if (action === "send") {
        setText("");
        setFiles([]);
      }
      toast.show({ message: t(action === "send" ? "sent" : "resolved"), tone: "success" });
    };
    const refuse = (failure: unknown) => {
      const message = errorMessage(failure);
      setFailed({ action, message });
      tellIfAway(asked, dots(reference, message));
    };
    await write(id, { method: "POST", ...request }, action === "send" || undefined, asked).then(done, refuse);
    setRunning(undefined);
  };
  return (
    <Card>
      <KeepTyped typed={!!text.trim() && running !== "send"} />
      <Field
        label={t("label")}
        placeholder={t("placeholder")}
        value={text}
        onChangeText={setText}
        editable={running !== "send"}
        maxLength={MESSAGE_MAX}
        multiline
      />
      {isResolved && (
        <T variant="caption" color={colors.mutedForeground}>
          {t("reopenHint")}
        </T>
      )}
      <AttachmentPicker uploads={uploads} disabled={isOff} />
      {error && (
        <T variant="small" color={colors.danger} role="alert">
          {error}
        </T>
      )}
      {!online && (
        <T variant="caption" color={colors.mutedForeground}>
          {offline}
        </T>
      )}
      <Button
        label={t("send")}
        icon={Send}
        loading={running === "send"}
        disabled={isOff || uploads.isBusy || (!text.trim() && !files.length)}
        onPress={() => run("send")}
      />
      {!isResolved && (
        <Button
          label={t("resolve")}
          icon={CheckCheck}
          variant="neutral"
          size="md"
          loading={running === "resolve"}
          disabled={isOff}
          onPress={() => run("resolve")}
        />
      )}
    </Card>
  );
}
