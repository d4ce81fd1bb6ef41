import ArrowRight from "lucide-react-native/icons/arrow-right";
import Plus from "lucide-react-native/icons/plus";
import { useTranslations } from "use-intl";
import type { AccountPrincipal } from "@/contract/mobile";
import { useCurrentSpace } from "@/core/auth";
import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { BlankSlipArt, PhoneArt, PriceArt, SpaceArt, SpacesArt, StepsArt } from "./art/entrepreneur";
import { firstWord } from "./firstWord";
import { OnboardingPager, type PresentationPage } from "./OnboardingPager";
import type { ProfileProps } from "./OnboardingScreen";
import { useEntryPrice } from "./useEntryPrice";

/** For an account holder: what a space is, how it is made, and what it costs. */
export function EntrepreneurPresentation({ principal, leave, initialPage }: ProfileProps<AccountPrincipal>) {
  const t = useTranslations("app.onboarding");
  const { format } = useMoneyFormat();
  const { space, setSpace } = useCurrentSpace();
  const { best, pricing } = useEntryPrice();
  const amount = best ? format(best.quote.monthlyUsd, "USD") : "—";
  const price = { users: String(pricing.includedUsers), months: String(pricing.yearlyMonthsBilled) };
  const isActive = space?.status === "active";
  const page = (key: "what" | "how" | "phone", art: PresentationPage["art"]): PresentationPage => ({
    key,
    eyebrow: t(`entrepreneur.${key}.eyebrow`, { name: firstWord(principal.name) }),
    title: t(`entrepreneur.${key}.title`),
    body: t(`entrepreneur.${key}.body`),
    art,
  });
  const pages = [
    page("what", <SpacesArt name={principal.name} spaces={principal.spaces} />),
    page("how", <StepsArt />),
    {
      key: "price",
      eyebrow: t("entrepreneur.price.eyebrow"),
      title: t("entrepreneur.price.title", { amount }),
      body: t("entrepreneur.price.body", price),
      art: <PriceArt />,
    },
    page("phone", <PhoneArt />),
    space
      ? {
          key: "ready",
          eyebrow: t("entrepreneur.ready.eyebrow"),
          title: t(isActive ? "entrepreneur.ready.titleActive" : "entrepreneur.ready.titleWaiting"),
          body: t(isActive ? "entrepreneur.ready.body" : "entrepreneur.ready.bodyWaiting"),
          art: <SpaceArt space={space} />,
        }
      : {
          key: "start",
          eyebrow: t("entrepreneur.start.eyebrow"),
          title: t("entrepreneur.start.title"),
          body: t("entrepreneur.start.body"),
          art: <BlankSlipArt />,
        },
  ];
  const open = () => {
    if (!space) return;
    setSpace(space.subdomain);
    leave({ to: "/accueil", ...(!isActive && { above: `/plateforme/espaces/${space.subdomain}` as const }) });
  };
  return (
    <OnboardingPager
      pages={pages}
      initialPage={initialPage}
      onSkip={() => leave()}
      primary={
        space
          ? { label: t("entrepreneur.ready.open"), icon: ArrowRight, onPress: open }
          : {
              label: t("entrepreneur.start.action"),
              icon: Plus,
              onPress: () => leave({ to: "/accueil", above: "/plateforme/demarrer" }),
            }
      }
      secondary={space ? undefined : { label: t("later"), onPress: () => leave({ to: "/accueil" }) }}
    />
  );
}
