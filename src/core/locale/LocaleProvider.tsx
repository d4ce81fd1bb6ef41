import { getLocales } from "expo-localization";
import { createContext, type ReactNode, use, useEffect, useState } from "react";
import { IntlProvider } from "use-intl";
import { SPACE_TZ } from "@/core/dates";
import { secureStorage } from "@/core/device/secure";
import { type Locale, MESSAGES } from "@/messages";

const KEY = "tembra.locale";

type LocaleSetting = { locale: Locale; setLocale(locale: Locale): void };
const LocaleContext = createContext<LocaleSetting>({ locale: "fr", setLocale: () => {} });

/** The language of the screens, and the way to change it. */
export const useLocaleSetting = (): LocaleSetting => use(LocaleContext);

/** A language that was chosen goes first; a phone in English reads English, any other French. */
export const localeAtStart = (stored: string | null, phone: string | null | undefined): Locale =>
  stored === "fr" || stored === "en" ? stored : phone === "en" ? "en" : "fr";

/** A text that is missing, or that lacks a value: the tests see this. */
const tellMissing = ({ message }: Error) => console.error(`[textes] ${message}`);

/** A state that only a newer platform knows has no text: it shows as it came, "paused" for "orders.states.paused". */
const lastWord = ({ key }: { key: string }) => key.slice(key.lastIndexOf(".") + 1);

export function LocaleProvider({ children }: { children: ReactNode }) {
  const [locale, setLocale] = useState<Locale>();
  useEffect(() => {
    void secureStorage
      .get(KEY)
      .catch(() => null) // the app must start in some language
      .then((stored) => setLocale((chosen) => chosen ?? localeAtStart(stored, getLocales()[0]?.languageCode)));
  }, []);
  if (!locale) return null;
  const choose = (next: Locale) => {
    setLocale(next);
    void secureStorage.set(KEY, next).catch(() => undefined);
  };
  return (
    <LocaleContext value={{ locale, setLocale: choose }}>
      <IntlProvider
        locale={locale}
        messages={MESSAGES[locale]}
        timeZone={SPACE_TZ}
        onError={tellMissing}
        getMessageFallback={lastWord}
      >
        {children}
      </IntlProvider>
    </LocaleContext>
  );
}
