import { useCurrentSpace } from "@/core/currentSpace";
import { spaceOf } from "@/offline/outbox/records";

/** Names the space that a write is for, where it isn't the one that the person works in. */
export function useOtherSpace(write: { path: string }): string | undefined {
  const { space, spaces } = useCurrentSpace();
  const subdomain = spaceOf(write);
  if (!subdomain || subdomain === space?.subdomain) return undefined;
  return spaces.find((each) => each.subdomain === subdomain)?.companyName ?? subdomain;
}
