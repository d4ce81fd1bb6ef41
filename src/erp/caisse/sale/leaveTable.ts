import { router } from "expo-router";
import { caisseHref } from "../caisseHref";
import type { Till } from "./useTill";

/** Back to the tables. */
export const leaveTable = ({ space, configId }: Pick<Till, "space" | "configId">): void =>
  router.canGoBack() ? router.back() : router.replace(caisseHref.floor(space, configId));
