import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { CaisseFloorPlan } from "@/contract/caisse";
import { FilterChips } from "@/ui/FilterChips";
import { OfflineBanner } from "@/ui/OfflineBanner";
import { ScreenTitle } from "@/ui/ScreenTitle";
import { spacing } from "@/ui/theme";
import { useCaisseConfig } from "../data";
import { UpdatedAt } from "../UpdatedAt";

type FloorHeaderProps = {
  space: string;
  configId: number;
  plan?: CaisseFloorPlan;
  updatedAt: number; // 0: never read
  floor: string;
  onFloor(floor: string): void;
};

/** Which floor, and how old its picture is. */
export function FloorHeader({ space, configId, plan, updatedAt, floor, onFloor }: FloorHeaderProps) {
  const t = useTranslations("erp.caisse.floor");
  const register = useCaisseConfig(space, configId).data;
  const { floors = [], tables = [] } = plan ?? {};
  const busyOn = (id: number) => tables.filter(({ floorId, orders }) => floorId === id && orders > 0).length;
  return (
    <View style={styles.header}>
      <ScreenTitle title={t("title")} eyebrow={register?.name} size="md" />
      <OfflineBanner readOnly />
      {floors.length > 1 && (
        <FilterChips
          label={t("floorsLabel")}
          value={floor}
          onChange={onFloor}
          options={floors.map(({ id, name }) => ({ value: String(id), label: name, count: busyOn(id) || undefined }))}
        />
      )}
      {updatedAt > 0 && <UpdatedAt at={updatedAt} />}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.md, paddingHorizontal: spacing.xs, paddingBottom: spacing.md },
});
