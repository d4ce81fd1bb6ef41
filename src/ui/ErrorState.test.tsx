import { render, screen } from "@testing-library/react-native";
import { ApiError } from "@/core/apiError";
import { ErrorState } from "./ErrorState";
import { withTexts } from "./testing/withTexts";

const failure = (code: string, message = code) => new ApiError(code === "network" ? 0 : 400, code, message);

test.each([
  ["a refused right", failure("erp_forbidden"), "Accès réservé", false],
  ["no answer", failure("network"), "Pas encore consulté", true],
  ["a space out of reach", failure("space_unreachable"), "Pas de réseau", true],
  ["a refusal of the ERP", failure("odoo_user_error", "Stock insuffisant"), "Stock insuffisant", true],
  ["a code without a text", failure("unheard_of"), "L'opération n'a pas abouti. Réessayez dans un instant.", true],
  ["a bare record", { code: "stock_operation_closed" }, "Ces données n'ont pas pu s'afficher", true],
  ["something thrown", "boum", "L'opération n'a pas abouti. Réessayez dans un instant.", true],
])("%s", (_, error, text, canRetry) => {
  render(<ErrorState error={error} onRetry={() => {}} />, { wrapper: withTexts() });
  expect(screen.getByText(text)).toBeOnTheScreen();
  expect(!!screen.queryByRole("button", { name: "Réessayer" })).toBe(canRetry);
});
