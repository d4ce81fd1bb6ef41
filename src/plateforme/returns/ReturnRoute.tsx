import { type Href, router, useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { resultatRetourApp } from "@/contract/takeover";
import { useAuth } from "@/core/auth";
import { retourDeParams, signalerRetour } from "@/plateforme/takeover/website";
import { colors } from "@/ui/theme";
import { reprendreGesteCarte } from "./cardGesture";
import { signalerLien } from "./returnLinks";

type Answer = { suite: string; params: Record<string, string> };

/** The app was running: the answer goes to whoever waits for it. */
function handOver({ suite, params }: Answer): void {
  const taken = suite === "lecture" && retourDeParams(params.code, params.resultat);
  if (taken) signalerRetour(taken);
  if (suite === "retour" || suite === "jeton") signalerLien(suite, new URLSearchParams(params).toString());
}

/** The link started the app: back to the screen that was waiting. */
async function screenOf({ suite, params }: Answer): Promise<Href> {
  const start = (query: Record<string, string>) => ({ pathname: "/plateforme/demarrer", params: query }) as const;
  if (suite === "retour") return start({ mv: resultatRetourApp(params.resultat) });
  const taken = suite === "lecture" ? retourDeParams(params.code, params.resultat) : null;
  if (taken) return start(taken);
  if (suite !== "jeton") return "/";
  const gesture = await reprendreGesteCarte();
  if (!gesture) return start({});
  if (gesture.ecran === "demarrer") return start({ carte: "ressaisir" });
  const { subdomain } = gesture;
  return { pathname: "/plateforme/espaces/[subdomain]", params: { subdomain, carte: "ressaisir" } };
}

/** Where a page in the browser sends its answer. */
export function ReturnRoute() {
  const { suite = "", ...rest } = useLocalSearchParams<{ suite: string }>();
  const { status } = useAuth();
  const hasScreenBeneath = useNavigation().canGoBack();
  const texts = Object.entries(rest).filter((pair): pair is [string, string] => typeof pair[1] === "string");
  const answer = JSON.stringify({ suite, params: Object.fromEntries(texts) } satisfies Answer);
  useEffect(() => {
    if (status === "loading") return;
    const given = JSON.parse(answer) as Answer;
    if (hasScreenBeneath) {
      handOver(given);
      return router.back();
    }
    let isCurrent = true;
    const target = status === "signedIn" ? screenOf(given) : Promise.resolve<Href>("/");
    void target.then((href) => isCurrent && router.replace(href));
    return () => {
      isCurrent = false;
    };
  }, [status, answer, hasScreenBeneath]);
  return (
    <View style={styles.screen}>
      <ActivityIndicator size="large" color={colors.primary} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: "center", justifyContent: "center", backgroundColor: colors.background },
});
