import NotebookPen from "lucide-react-native/icons/notebook-pen";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { useTranslations } from "use-intl";
import type { ChatterMessage } from "@/contract/chatter";
import { useErrorText } from "@/core/errorText";
import { KeepTyped } from "@/erp/framework/form/KeepTyped";
import { chatterKey } from "@/erp/framework/record/records";
import { useOfflineMutation } from "@/offline/outbox/useOfflineMutation";
import { useAsker } from "@/offline/useAsker";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { dots } from "@/ui/say";
import { toast } from "@/ui/toast";
import { type ChatterPlace, changePage, chatterPath, cut, withMessage } from "./data";

const LONGEST = 4000; // letters that the space takes

export function NoteComposer({ place }: { place: ChatterPlace }) {
  const t = useTranslations("app.form.chatter");
  const errorText = useErrorText();
  const asker = useAsker();
  const [text, setText] = useState("");
  const body = text.trim();
  const path = `${chatterPath(place)}/notes`;
  const { mutateAsync, isPending } = useOfflineMutation<{ body: string }, ChatterMessage>({
    path,
    label: (note) => `${t("note")} · ${cut(note.body)}`,
    invalidate: [chatterKey(place.space, place.kind, place.id)],
    onSent: (message) => changePage(place, (page) => withMessage(page, message)),
  });
  // Emptied at once: the history has the note from now on, also for whoever comes back to the record.
  const add = () => {
    const asked = asker();
    setText("");
    return mutateAsync({ body }).then(
      () => toast.clear(path),
      (failure) => {
        setText((next) => [body, next].filter(Boolean).join("\n"));
        if (asked.isOver()) return;
        const isLate = !asked.isInFront();
        toast.show({ message: dots(isLate && cut(body), errorText(failure)), tone: "danger", about: path, isLate });
      },
    );
  };
  return (
    <>
      <KeepTyped typed={!!body} />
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
