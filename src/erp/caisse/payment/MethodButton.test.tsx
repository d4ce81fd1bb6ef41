import { render, screen } from "@testing-library/react-native";
import type { CaissePaymentMethod } from "@/contract/caisse";
import { withTexts } from "@/ui/testing/withTexts";
import { MethodButton } from "./MethodButton";

test.each([
  ["mobile_money", "M-Pesa, Mobile money"],
  ["crypto", "M-Pesa"], // a newer platform's
])("a payment method of the kind %s can be chosen", (kind, label) => {
  const method = { id: 1, name: "M-Pesa", kind, isCash: false } as CaissePaymentMethod;
  render(<MethodButton method={method} selected={false} onPress={() => {}} />, { wrapper: withTexts() });
  expect(screen.getByRole("radio", { name: label })).toBeTruthy();
});
