import { useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect } from "react";
import { useTranslations } from "use-intl";
import type { AccueilActivity } from "@/contract/accueil";
import type { ListState } from "@/erp/framework/list/lists";
import { toast } from "@/ui/toast";

/** The activity that the address names, from a notification. It may lie pages away: the list is read until it is found. */
export function useLinkedActivity(list: ListState<AccueilActivity>, space: string) {
  const t = useTranslations("app.push");
  const navigation = useNavigation<{ setParams(params: object): void }>(); // the router would change the address of whatever tab is in front
  const { activite, space: of } = useLocalSearchParams<{ activite?: string; space?: string }>();
  const isAsked = !!activite && (!of || of === space);
  const activity = isAsked ? list.items.find(({ id }) => id === Number(activite)) : undefined;
  const { fetchStatus, status } = list.query;
  const { hasMore, loadMore } = list;
  const forget = () => {
    if (isAsked) navigation.setParams({ activite: undefined, space: undefined });
  };
  useEffect(() => {
    if (!isAsked || activity || fetchStatus !== "idle" || status === "pending") return;
    if (status === "success" && hasMore) return loadMore();
    if (status === "success") toast.show({ message: t("activityGone") });
    forget();
  });
  return { activity, forget };
}
