import type { ReactNode } from "react";
import { dynamicParts, isSubdomain, recordId } from "@/core/links/addressParams";
import { NotFound } from "@/erp/framework/states";
import { NotFoundScreen } from "@/shell/NotFoundScreen";
import { Screen } from "@/ui/Screen";

type Route = { name: string; params?: object };
type Params = Record<string, unknown>;

/** Ids and slugs are plain words. In a path of the API, ".." would drop what stands before it, however it is encoded. */
const isWord = (value: unknown) => /^[\w-]+$/.test(String(value));

/** Keeps screens from being drawn on an address that names no space, or no record: anybody can send a link. */
export function AddressGuard({ route, children }: { route: Route; children: ReactNode }) {
  const parts = dynamicParts(route);
  const [space, ...others] = parts;
  const params = (route.params ?? {}) as Params;
  if (space !== "space") return parts.every((part) => isWord(params[part])) ? children : <NotFoundScreen />;
  if (!isSubdomain(params.space)) return <NotFoundScreen />;
  const isRecord = (part: string) => (part === "app" ? isWord(params.app) : recordId(params[part]) > 0);
  if (others.every(isRecord)) return children;
  return (
    <Screen back>
      <NotFound />
    </Screen>
  );
}
