import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { Principal } from "@/contract/mobile";
import { Avatar } from "@/ui/Avatar";
import { Card } from "@/ui/Card";
import { StatusPill } from "@/ui/StatusPill";
import { asOne, say } from "@/ui/say";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";

/** Who is signed in, and in which role. */
export function ProfileCard({ principal }: { principal: Principal }) {
  const { name } = principal;
  const role = useRole(principal);
  const identifier = principal.kind === "account" ? principal.email : principal.login;
  return (
    <Card {...asOne(say(name, identifier, role))}>
      <View style={styles.row}>
        <Avatar name={name} size={56} />
        <View style={styles.texts}>
          <T variant="heading" numberOfLines={2}>
            {name}
          </T>
          <T variant="monoSmall" color={colors.mutedForeground} numberOfLines={1}>
            {identifier}
          </T>
          <StatusPill label={role} tone="info" size="sm" />
        </View>
      </View>
    </Card>
  );
}

function useRole(principal: Principal): string {
  const t = useTranslations("app.ui");
  if (principal.kind === "space_user") return t("account.employee");
  const { roles } = principal;
  if (roles.includes("tembra_admin")) return `${t("shell.team")} · ${t("shell.admin")}`;
  if (roles.includes("tembra_support")) return `${t("shell.team")} · ${t("shell.support")}`;
  return t("account.owner");
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: spacing.lg },
  texts: { flex: 1, gap: spacing.xs, alignItems: "flex-start" },
});
