import Inbox from "lucide-react-native/icons/inbox";
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { AppRequest } from "@/contract/requests";
import { useDates } from "@/core/dates";
import { useStatus } from "@/erp/framework/record/useStatus";
import { useAppName } from "@/plateforme/useAppName";
import { REQUEST_TONES } from "@/shell/spaces/tones";
import { ListRow } from "@/ui/ListRow";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";

type AppRequestRowProps = { request: AppRequest; spaceName?: string; onPress?: () => void };

/** Apps that were asked for, and what became of it. */
export const AppRequestRow = memo(function AppRequestRow({ request, spaceName, onPress }: AppRequestRowProps) {
  const t = useTranslations("account.appRequests");
  const appName = useAppName();
  const dates = useDates();
  const { apps, status, note, reference, createdAt } = request;
  const { label, tone } = useStatus("account.appRequests.status", REQUEST_TONES)(status);
  return (
    <View>
      <ListRow
        icon={Inbox}
        title={apps.map(appName).join(", ")}
        titleLines={2}
        subtitle={spaceName}
        meta={reference}
        valueCaption={dates.short(createdAt)}
        pill={label}
        pillTone={tone}
        onPress={onPress}
      />
      {status === "rejected" && !!note && (
        <T variant="caption" color={colors.inkSoft} style={styles.note}>
          {t("note", { note })}
        </T>
      )}
    </View>
  );
});

const styles = StyleSheet.create({ note: { paddingLeft: 64, paddingRight: 16, paddingBottom: 12 } });
