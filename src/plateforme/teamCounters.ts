import { useQuery } from "@tanstack/react-query";
import { useAuth } from "@/core/auth";
import { read } from "@/offline/reads";

/** Everything that the platform's team reads lies under this key: each of its writes makes all of it stale. */
export const ADMIN_KEY = ["admin"] as const;

export type AdminCounters = {
  spaces: { provisioning: number; failed: number };
  incidents: number; // that wait for the team
  requests: { new: number };
  appRequests: number;
};

/** What waits for the platform's team, in numbers. */
export const useAdminCounters = () =>
  useQuery(
    read<AdminCounters>([...ADMIN_KEY, "counters"], "/admin/counters", {
      when: useAuth().status === "signedIn",
      fresh: 20_000,
      every: 60_000,
    }),
  );
