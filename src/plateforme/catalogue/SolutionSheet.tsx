import { router } from "expo-router";
import Plus from "lucide-react-native/icons/plus";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { cdfOf, quote, type SolutionSlug } from "@/contract/catalogue";
import { useAuth } from "@/core/auth";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/Sheet";
import { StatusPill } from "@/ui/StatusPill";
import { LeaderRow } from "@/ui/slip/LeaderRow";
import { Slip, SlipDivider, SlipSection } from "@/ui/slip/Slip";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { SlipTotal } from "@/ui/slip/SlipTotal";
import { colors, radius, spacing } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { Features } from "./Features";

export type OfferSheetProps<Slug> = {
  slug: Slug;
  visible: boolean;
  unavailable: boolean;
  cdfRate: number;
  onClose: () => void;
};

/** A trade's pack: what it does, and what a typical space with it costs. */
export function SolutionSheet({ slug, visible, unavailable, cdfRate, onClose }: OfferSheetProps<SolutionSlug>) {
  const t = useTranslations("catalog");
  const own = useTranslations("erp.plateforme.catalog");
  const slip = useTranslations("common.slip");
  const { principal } = useAuth();
  const { format } = useMoneyFormat();
  const usd = (amount: number) => format(amount, "USD");
  const { solutionLine, lines, users, monthlyUsd } = quote({ solution: slug });
  const compose = () => {
    onClose();
    router.dismissTo({ pathname: "/plateforme/demarrer", params: { activite: slug } });
  };
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      title={t(`solutions.${slug}.name`)}
      description={t(`solutions.${slug}.tagline`)}
      footer={
        principal?.kind === "account" && !unavailable && <Button label={own("compose")} icon={Plus} onPress={compose} />
      }
    >
      {unavailable && <StatusPill label={own("unavailable")} />}
      <Features base={`solutions.${slug}`} />
      <View style={styles.panel}>
        <Slip accessibilityLabel={own("example")}>
          <SlipHeader kind={own("example")} date={slip("users", { count: users })} />
          <SlipDivider />
          <SlipSection title={slip("activity")}>
            <LeaderRow label={t("moduleLabel")} value={usd(solutionLine?.priceUsd ?? 0)} />
          </SlipSection>
          <SlipSection title={slip("apps")}>
            {lines.map((line) => (
              <LeaderRow
                key={line.slug}
                label={t(`apps.${line.slug}.name`)}
                value={usd(line.priceUsd)}
                strike={line.free}
                detail={line.free ? own("free") : undefined}
              />
            ))}
          </SlipSection>
          <SlipDivider solid />
          <SlipTotal
            label={slip("total")}
            amount={monthlyUsd}
            amountCdf={cdfOf(monthlyUsd, cdfRate)}
            caption={slip("taxNote")}
          />
        </Slip>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  panel: { padding: spacing.md, borderRadius: radius.xl, backgroundColor: colors.background },
});
