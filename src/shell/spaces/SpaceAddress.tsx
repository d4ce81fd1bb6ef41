import { SPACE_DOMAIN } from "@/contract/spaceDomain";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";

export const addressOf = (subdomain: string): string => `${subdomain}.${SPACE_DOMAIN}`;

export function SpaceAddress({ subdomain, size = "sm" }: { subdomain: string; size?: "sm" | "md" }) {
  const variant = size === "sm" ? "monoSmall" : "mono";
  return (
    <T variant={variant} color={colors.mutedForeground} numberOfLines={1}>
      <T variant={variant} color={colors.primary}>
        {subdomain}
      </T>
      {`.${SPACE_DOMAIN}`}
    </T>
  );
}
