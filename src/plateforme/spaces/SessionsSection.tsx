import LogOut from "lucide-react-native/icons/log-out";
import Smartphone from "lucide-react-native/icons/smartphone";
import { useState } from "react";
import { useTranslations } from "use-intl";
import type { MobileSession } from "@/contract/spaces";
import { api } from "@/core/api";
import { QueryState } from "@/erp/framework/states";
import { useConnectivity } from "@/offline/connectivity";
import { refreshed } from "@/offline/reads";
import { useAsker } from "@/offline/useAsker";
import { PLATFORM_KEYS, useMobileSessions } from "@/plateforme/reads";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { IconButton } from "@/ui/IconButton";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { dots } from "@/ui/say";
import { colors } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { useElapsed } from "@/ui/useElapsed";

async function endSession(subdomain: string, id: string): Promise<void> {
  const path = `/spaces/${encodeURIComponent(subdomain)}/mobile-sessions/${encodeURIComponent(id)}`;
  await api(path, { method: "DELETE" }).catch((failure) => {
    const isClosed = failure.status === 404 && failure.code !== "space_not_found"; // an earlier answer was lost
    if (!isClosed) throw failure;
  });
}

/** The employees signed in on a phone; a lost one can be signed out from here. */
export function SessionsSection({ subdomain }: { subdomain: string }) {
  const t = useTranslations("erp.plateforme.sessions");
  const { online } = useConnectivity();
  const query = useMobileSessions(subdomain);
  const sessions = query.data;
  const [ending, setEnding] = useState<MobileSession>();
  const [isOpen, setOpen] = useState(false);
  const asker = useAsker();
  const end = async ({ id, name }: MobileSession) => {
    const asked = asker();
    await endSession(subdomain, id);
    if (!asked.isOver()) await refreshed(PLATFORM_KEYS.sessions(subdomain));
    if (!asked.isOver()) toast.show({ message: t("revoked", { name }), tone: "success" });
  };
  return (
    <Section title={t("title")} description={sessions?.length ? t("lead", { count: sessions.length }) : undefined}>
      <QueryState query={query} rows={2} />
      {sessions && (
        <ListGroup>
          {sessions.map((session) => (
            <SessionRow
              key={session.id}
              session={session}
              onRevoke={() => {
                setEnding(session);
                setOpen(true);
              }}
            />
          ))}
          {!sessions.length && <ListRow icon={Smartphone} iconTone="neutral" title={t("empty")} titleLines={0} />}
        </ListGroup>
      )}
      <ConfirmSheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        title={t("confirmTitle", { name: ending?.name ?? "" })}
        message={online ? t("confirmBody") : `${t("confirmBody")} ${t("offline")}`}
        confirmLabel={t("revoke")}
        tone="danger"
        onConfirm={() => ending && end(ending)}
      />
    </Section>
  );
}

function SessionRow({ session, onRevoke }: { session: MobileSession; onRevoke: () => void }) {
  const t = useTranslations("erp.plateforme.sessions");
  const elapsed = useElapsed();
  const { name, login, deviceName, lastSeenAt } = session;
  const device = deviceName || t("unknownDevice");
  return (
    <ListRow
      avatar={name}
      title={name}
      subtitle={dots(device, t("seen", { when: elapsed(lastSeenAt) }))}
      meta={login}
      trailing={
        <IconButton
          icon={LogOut}
          label={t("revokeLabel", { name, device })}
          variant="ghost"
          color={colors.danger}
          onPress={onRevoke}
        />
      }
    />
  );
}
