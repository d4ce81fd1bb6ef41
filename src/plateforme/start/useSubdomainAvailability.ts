import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/api";
import { useDebounced } from "@/erp/framework/list/useDebounced";
import { freshFor } from "@/offline/queryClient";
import { PLATFORM_KEYS } from "@/plateforme/reads";

const TYPED_AFTER = 400; // milliseconds

export type Availability = "idle" | "checking" | "available" | "taken" | "unknown";

/** Is this address free? The platform has the last word when the space is made. */
export function useSubdomainAvailability(subdomain: string | null): Availability {
  const settled = useDebounced(subdomain, TYPED_AFTER);
  const { data, isFetching, isError } = useQuery({
    queryKey: [...PLATFORM_KEYS.spaces, "availability", settled],
    queryFn: ({ signal }) =>
      api<{ available: boolean }>(`/spaces/availability?subdomain=${encodeURIComponent(settled ?? "")}`, {
        auth: false,
        signal,
      }),
    enabled: !!settled && settled === subdomain,
    staleTime: freshFor(15_000),
    gcTime: 60_000,
    retry: false,
    meta: { persist: false },
  });
  if (!subdomain) return "idle";
  if (settled !== subdomain || isFetching) return "checking";
  if (isError) return "unknown";
  if (!data) return "checking";
  return data.available ? "available" : "taken";
}
