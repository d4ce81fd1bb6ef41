import type { Locale, Texts } from "@/messages";

declare module "use-intl" {
  interface AppConfig {
    Messages: Texts;
    Locale: Locale;
  }
}
