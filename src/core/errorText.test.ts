import { createTranslator } from "use-intl";
import { ApiError } from "@/core/apiError";
import { errorText, type Wording } from "@/core/errorText";
import { MESSAGES } from "@/messages";

const { errors } = MESSAGES.fr;
const french = createTranslator({ locale: "fr", messages: MESSAGES.fr, namespace: "errors" });
const english = createTranslator({ locale: "en", messages: MESSAGES.en, namespace: "errors" });

const refused = (code: string, message?: string, details?: unknown) => new ApiError(422, code, message, details);
const isTill = (code: string) => code.startsWith("caisse_");
const tooMany = (reessayerDans?: unknown) =>
  refused("mv_verification_trop_de_demandes", "", [{ path: "mvCard", message: "inconnu", reessayerDans }]);

const cases: [string, unknown, Wording | undefined, string][] = [
  ["a code has its text", refused("sale_not_quotation", "Refusé"), undefined, errors.sale_not_quotation],
  ["a bare code too", "stock_operation_closed", undefined, errors.stock_operation_closed],
  ["an unknown code never shows", refused("error", "Internal Server Error"), undefined, errors.generic],
  ["what is no failure of the platform", new TypeError("x is undefined"), undefined, errors.generic],
  ["nothing at all", undefined, undefined, errors.generic],
  ["the ERP's own refusal", refused("odoo_user_error", "Stock insuffisant."), undefined, "Stock insuffisant."],
  ["the ERP's refusal without words", refused("odoo_user_error"), undefined, errors.odoo_user_error],
  ["the till's own words", refused("caisse_x", "Caisse fermée."), { serverWording: isTill }, "Caisse fermée."],
  ["the till without words", refused("caisse_empty_order"), { serverWording: isTill }, errors.caisse_empty_order],
  [
    "the field that was refused",
    refused("validation_failed", "", [{ path: "to", message: "leave_dates_order" }]),
    undefined,
    errors.leave_dates_order,
  ],
  [
    "a refused field without a known code",
    refused("validation_failed", "", [{ path: "to", message: "Too big" }]),
    undefined,
    errors.validation_failed,
  ],
  [
    "the reason of a failed review",
    refused("offline_review_failed", "Échec", { reason: "session_not_open" }),
    undefined,
    errors.offline_review_failed_session_not_open,
  ],
  ["a failure kept on the phone", { code: "new_code", message: "Motif" }, { storedMessage: true }, "Motif"],
  ["a screen's own text", refused("network"), { own: (code) => (code === "network" ? "" : undefined) }, ""],
  ["a screen's own last word", refused("error"), { fallback: "Connexion impossible." }, "Connexion impossible."],
];

test.each(cases)("%s", (_, failure, wording, text) => {
  expect(errorText(french, failure, wording)).toBe(text);
});

test.each([
  [61, "dans 2 minutes."],
  [45, "dans 1 minute."],
  [7200, "dans 60 minutes."],
  [undefined, "dans un moment."],
])("the wait of %s seconds", (seconds, end) => {
  expect(errorText(french, tooMany(seconds))).toMatch(new RegExp(`Réessayez ${end}$`));
});

test("the same failure follows the language", () => {
  expect(errorText(english, refused("error"))).toBe("That didn't work. Try again in a moment.");
});
