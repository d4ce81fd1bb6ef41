import { useLocalSearchParams } from "expo-router";
import { useEffect } from "react";
import { useCurrentSpace } from "@/core/auth";
import { useLeaveTo } from "./useLeaveTo";

/** A space's discussions are the Chats tab, with that space chosen. */
export function DiscussionsRedirect() {
  const { space: wanted } = useLocalSearchParams<{ space: string }>();
  const { space, spaces, setSpace, ready } = useCurrentSpace();
  const isOther = wanted !== space?.subdomain && spaces.some(({ subdomain }) => subdomain === wanted);
  useEffect(() => {
    if (ready && isOther) setSpace(wanted);
  }, [ready, isOther, wanted, setSpace]);
  useLeaveTo("/discussions", ready);
  return null;
}
