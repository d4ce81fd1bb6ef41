import type { ReactNode } from "react";
import { isSubdomain, recordId } from "@/core/links/addressParams";
import { NotFound } from "@/erp/framework/states";
import { NotFoundScreen } from "@/shell/NotFoundScreen";
import { Screen } from "@/ui/Screen";

type Route = { name: string; params?: object };
type Params = Record<string, unknown>;

/** The parts that an address gives to its route: "[space]" and "[id]" → "space" and "id". */
export const dynamicParts = ({ name }: Route): string[] =>
  (name.match(/\[\w+\]/g) ?? []).map((part) => part.slice(1, -1));

/** Keeps a space's screens from being drawn on an address that names no space, or no record: anybody can send a link. */
export function AddressGuard({ route, children }: { route: Route; children: ReactNode }) {
  const [space, ...others] = dynamicParts(route);
  if (space !== "space") return children;
  const params = (route.params ?? {}) as Params;
  if (!isSubdomain(params.space)) return <NotFoundScreen />;
  const isRecord = (part: string) => part === "app" || recordId(params[part]) > 0; // an app goes by its slug
  if (others.every(isRecord)) return children;
  return (
    <Screen back>
      <NotFound />
    </Screen>
  );
}
