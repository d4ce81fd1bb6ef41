import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { FlatList, StyleSheet, TextInput, View } from "react-native";
import { useTranslations } from "use-intl";
import type { ContactListItem } from "@/contract/contacts";
import { IDEMPOTENCY_HEADER } from "@/contract/fields";
import { api } from "@/core/api";
import { useAuth, useCurrentSpace } from "@/core/auth";
import { newId } from "@/offline/connectivity";
import { ActivityBell } from "@/shell/bar/ActivityBell";
import { HomeCreations } from "@/shell/create/HomeCreations";
import { Button } from "@/ui/Button";
import { T } from "@/ui/T";
import { colors, GUTTER, HIT, spacing } from "@/ui/theme";
import { SpaceTab } from "./SpaceTab";

/** The space's contacts and a form with one field, to try reads and writes until the real home is there. */
export function ProvisionalHome() {
  const t = useTranslations("erp.contacts");
  const tAccount = useTranslations("app.ui.account");
  const { principal, signOut } = useAuth();
  const [name, setName] = useState("");
  const { space } = useCurrentSpace();
  const path = `/erp/${space?.subdomain}/contacts`;
  const contacts = useQuery({
    queryKey: ["erp", space?.subdomain, "contacts", "list"],
    queryFn: () => api<{ items: ContactListItem[]; total: number }>(path),
    enabled: !!space,
  });
  const create = async () => {
    await api(path, { body: { name }, headers: { [IDEMPOTENCY_HEADER]: newId() } });
    setName("");
    await contacts.refetch();
  };
  return (
    <SpaceTab scroll={false} right={<ActivityBell />}>
      <View style={styles.screen}>
        <T variant="title" role="heading">
          {space?.companyName}
        </T>
        <T>{principal?.name}</T>
        <TextInput aria-label={t("new.title")} value={name} onChangeText={setName} style={styles.input} />
        <Button label={t("new.title")} size="md" disabled={!name.trim()} onPress={create} />
        <FlatList
          data={contacts.data?.items ?? []}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item }) => <T style={styles.row}>{item.name}</T>}
        />
        <Button label={tAccount("signOut")} variant="neutral" size="md" onPress={signOut} />
      </View>
      <HomeCreations />
    </SpaceTab>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, padding: GUTTER, gap: spacing.sm, backgroundColor: colors.background },
  input: { minHeight: HIT, paddingHorizontal: spacing.md, backgroundColor: colors.card },
  row: { paddingVertical: spacing.md },
});
