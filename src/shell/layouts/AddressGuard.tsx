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

/** In a path of the API they would drop themselves and what stands before them, however they are encoded. */
const isDots = (value: unknown) => value === "." || value === "..";

/** Keeps a space's screens from being drawn on an address that names no space, or no record: anybody can send a link. */
export function AddressGuard({ route, children }: { route: Route; children: ReactNode }) {
  const parts = dynamicParts(route);
  const [space, ...others] = parts;
  const params = (route.params ?? {}) as Params;
  if (parts.some((part) => isDots(params[part]))) return <NotFoundScreen />;
  if (space !== "space") return children;
  if (!isSubdomain(params.space)) return <NotFoundScreen />;
  const isRecord = (part: string) => part === "app" || recordId(params[part]) > 0; // an app goes by its slug
  if (others.every(isRecord)) return children;
  return (
    <Screen back>
      <NotFound />
    </Screen>
  );
}
