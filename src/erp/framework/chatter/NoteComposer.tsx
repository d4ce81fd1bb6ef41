import NotebookPen from "lucide-react-native/icons/notebook-pen";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import type { ChatterMessage } from "@/contract/chatter";
import { useErrorText } from "@/core/errorText";
import { KeepTyped } from "@/erp/framework/form/KeepTyped";
import { chatterKey } from "@/erp/framework/record/records";
import { useOfflineMutation } from "@/offline/outbox/useOfflineMutation";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { toast } from "@/ui/toast";
import { type ChatterPlace, changePage, chatterPath, cut, withMessage } from "./data";

const LONGEST = 4000; // letters that the space takes

export function NoteComposer({ place }: { place: ChatterPlace }) {
  const t = useTranslations("app.form.chatter");
  const errorText = useErrorText();
  const [text, setText] = useState("");
  const body = text.trim();
  const path = `${chatterPath(place)}/notes`;
  const { mutateAsync, isPending } = useOfflineMutation<{ body: string }, ChatterMessage>({
    path,
    label: (note) => `${t("note")} · ${cut(note.body)}`,
    invalidate: [chatterKey(place.space, place.kind, place.id)],
    onSent: (message) => changePage(place, (page) => withMessage(page, message)),
  });
  const add = () =>
    mutateAsync({ body }).then(
      () => {
        setText((now) => (now === text ? "" : now)); // what was typed meanwhile stays
        toast.clear(path);
      },
      (failure) => toast.show({ message: errorText(failure), tone: "danger", about: path }),
    );
  return (
    <>
      <KeepTyped typed={!!body && !isPending} />
      <Field
        label={t("note")}
        placeholder={t("notePlaceholder")}
        value={text}
        onChangeText={setText}
        maxLength={LONGEST}
        multiline
        style={styles.text}
      />
      <Button
        label={t("addNote")}
        icon={NotebookPen}
        variant="neutral"
        size="md"
        disabled={!body}
        loading={isPending}
        onPress={add}
      />
    </>
  );
}

const styles = StyleSheet.create({ text: { minHeight: 72 } }); // it grows with what is typed
