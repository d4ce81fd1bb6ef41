import { type PriceQuote, quote, type SolutionSlug } from "@/contract/catalogue";
import { useCatalog } from "@/plateforme/reads";

type Offer = { solution: SolutionSlug; quote: PriceQuote };

/** The cheapest solution on offer. */
export function useEntryPrice() {
  const { solutions, availability, pricing } = useCatalog().catalog;
  const offers = solutions
    .filter(({ slug }) => !availability.disabledSolutions.includes(slug))
    .map(({ slug }): Offer => ({ solution: slug, quote: quote({ solution: slug }) }));
  const best = offers.reduce<Offer | undefined>(
    (least, one) => (least && least.quote.monthlyUsd <= one.quote.monthlyUsd ? least : one),
    undefined,
  );
  return { best, rate: pricing.usdToCdf, pricing };
}
