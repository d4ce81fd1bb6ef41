import type { ReactNode } from "react";
import { IntlProvider } from "use-intl";
import { SPACE_TZ } from "@/core/dates";
import { type Locale, MESSAGES } from "@/messages";

/** For tests: what `render` and `renderHook` take as their `wrapper`. */
export const withTexts =
  (locale: Locale = "fr") =>
  ({ children }: { children: ReactNode }) => (
    <IntlProvider locale={locale} messages={MESSAGES[locale]} timeZone={SPACE_TZ}>
      {children}
    </IntlProvider>
  );
