import Building2 from "lucide-react-native/icons/building-2";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import Plus from "lucide-react-native/icons/plus";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useAuth, useCurrentSpace } from "@/core/auth";
import { openScreen } from "@/erp/framework/open";
import { ListFallback } from "@/erp/framework/states";
import { usePullRefresh, useRefetchOnFocus } from "@/offline/reads";
import { PLATFORM_KEYS, useOwnerSpaces } from "@/plateforme/reads";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { Screen } from "@/ui/Screen";
import { spacing } from "@/ui/theme";
import { SpaceCard } from "./SpaceCard";
import { useOpenSpace } from "./useOpenSpace";

const show = (subdomain: string) => openScreen(`/plateforme/espaces/${subdomain}`);
const create = () => openScreen("/plateforme/demarrer");

/** An account holder's spaces. One that is being prepared shows how far it is. */
export function MySpaces() {
  const t = useTranslations("erp.plateforme.spaces");
  const account = useTranslations("account");
  const { principal } = useAuth();
  const { space: current } = useCurrentSpace();
  const query = useOwnerSpaces();
  const open = useOpenSpace();
  useRefetchOnFocus(PLATFORM_KEYS.spaces);
  const spaces = query.data ?? [];
  return (
    <Screen
      back
      eyebrow={account("hello", { name: principal?.name.trim().split(/\s+/)[0] ?? "" })}
      title={t("title")}
      lead={t("lead")}
      actions={<IconButton icon={LayoutGrid} label={t("catalog")} onPress={() => openScreen("/catalogue")} />}
      footer={spaces.length > 0 && <Button label={t("create")} icon={Plus} onPress={create} />}
      {...usePullRefresh(query.refetch)}
    >
      {spaces.length > 0 ? (
        <View style={styles.cards}>
          {spaces.map((space) => (
            <SpaceCard
              key={space.id}
              space={space}
              current={space.subdomain === current?.subdomain}
              onShow={show}
              onOpen={open}
            />
          ))}
        </View>
      ) : (
        <ListFallback
          query={query}
          rows={2}
          empty={{
            icon: Building2,
            title: account("empty.title"),
            body: account("empty.body"),
            action: { label: account("empty.cta"), icon: Plus, onPress: create },
          }}
        />
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({ cards: { gap: spacing.md } });
