// Imported first by the root layout: the phone's JavaScript engine may lack plural rules, and texts with a count need them.
if (typeof Intl.PluralRules === "undefined") {
  require("@formatjs/intl-pluralrules/polyfill.js");
  require("@formatjs/intl-pluralrules/locale-data/fr.js");
  require("@formatjs/intl-pluralrules/locale-data/en.js");
}
