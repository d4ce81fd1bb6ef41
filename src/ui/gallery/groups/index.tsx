/// <reference types="expo/types/metro-require" />

import { router } from "expo-router";
import { useLocaleSetting } from "@/core/locale/LocaleProvider";
import { Button } from "@/ui/Button";
import { Screen } from "@/ui/Screen";

/**
 * Metro resolves this while bundling, so the arguments must stay literals. The pattern wants a
 * lower-case first letter, which leaves out _layout.tsx. "./bars.tsx" is cut to "bars", both label
 * and route; index goes, or the page would link to itself.
 */
const pages = require
  .context("./", false, /^\.\/[a-z]\w*\.tsx$/)
  .keys()
  .map((file) => file.slice(2, -4))
  .filter((name) => name !== "index");

export default function Gallery() {
  const { locale, setLocale } = useLocaleSetting();
  return (
    <Screen title="UI kit">
      <Button
        label={locale === "fr" ? "In English" : "En français"}
        variant="ghost"
        onPress={() => setLocale(locale === "fr" ? "en" : "fr")}
      />
      {pages.map((name) => (
        <Button key={name} label={name} variant="neutral" onPress={() => router.push(`/${name}` as "/")} />
      ))}
    </Screen>
  );
}
