import { useTranslations } from "use-intl";
import { useErpContext } from "@/erp/framework/space";
import { useSheet } from "@/erp/framework/useSheet";
import { Button } from "@/ui/Button";
import { ChatterRows, ChatterSection, type SectionProps } from "./ChatterSection";
import { waitingMessages } from "./data";
import { HistorySheet } from "./HistorySheet";
import { MessageItem } from "./MessageItem";
import { NoteComposer } from "./NoteComposer";

const SHOWN = 3; // messages on the record's screen

export function HistorySection({ place, page, pending }: SectionProps) {
  const t = useTranslations("app.form.chatter");
  const me = useErpContext(place.space).data?.user.name;
  const sheet = useSheet();
  const messages = [...waitingMessages(pending, me), ...page.messages];
  return (
    <ChatterSection title={t("history")}>
      {page.canPost && <NoteComposer place={place} />}
      <ChatterRows none={t("emptyHistory")} inset={0}>
        {messages.slice(0, SHOWN).map((message) => (
          <MessageItem key={message.id} place={place} message={message} />
        ))}
      </ChatterRows>
      {(messages.length > SHOWN || page.more) && (
        <Button label={t("allHistory")} variant="ghost" size="md" onPress={() => sheet.open()} />
      )}
      <HistorySheet sheet={sheet} place={place} page={page} messages={messages} />
    </ChatterSection>
  );
}
