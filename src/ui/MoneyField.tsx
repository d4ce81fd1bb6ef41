import { useState } from "react";
import { useFormatter, useTranslations } from "use-intl";
import { money } from "@/contract/fields";
import { round } from "@/core/round";
import { Field, type FieldProps } from "./Field";
import { digitsOf, readNumber, ungrouped } from "./parseDecimal";
import { evenSpaces, useMoneyFormat } from "./useMoneyFormat";

type MoneyFieldProps = Pick<FieldProps, "hint" | "error" | "optional" | "editable" | "autoFocus"> & {
  label: string;
  value: number | null | undefined;
  /** Null for an empty field and for a text that can't be read: `typed` tells them apart. */
  onChange: (value: number | null, typed: string) => void;
  currency?: string;
  cdfRate?: number | null; // francs to the dollar
};

/** "1.500" may mean fifteen hundred or one and a half: nobody's money is guessed at. */
const isAmbiguous = (text: string) => /[.,]\d{3}$/.test(text.replace(/\s/g, ""));

/** An amount in its currency; under one in dollars, what it is in francs. */
export function MoneyField({
  value: given,
  onChange,
  currency = "USD",
  cdfRate,
  hint,
  error,
  ...rest
}: MoneyFieldProps) {
  const tError = useTranslations("errors");
  const format = useFormatter();
  const { cdf } = useMoneyFormat();
  const [typed, setTyped] = useState<string>();
  const [isFocused, setFocused] = useState(false);
  const value = Number.isFinite(given) ? (given as number) : null;
  const digits = digitsOf(currency);

  const read = (typedText: string) => {
    const text = digits ? typedText : ungrouped(typedText);
    const number = isAmbiguous(text) ? null : readNumber(text);
    return number === null || number < 0 ? null : round(number, digits); // nobody pays or counts less than nothing
  };
  // Without grouping while it is edited: "1,234.50" less its last three signs would read as 1.234.
  const write = (amount: number, useGrouping = !isFocused) =>
    evenSpaces(format.number(amount, { minimumFractionDigits: digits, maximumFractionDigits: digits, useGrouping }));

  const meant = typed === undefined ? null : read(typed);
  const isRefused = !!typed?.trim() && meant === null;
  // What can't be read stays on the screen, with its error, until the owner of the field sets a value.
  const isTyped = typed !== undefined && (meant === null ? isFocused || value === null : meant === value);
  const francs = value && value > 0 ? cdf(money(value, currency, cdfRate)) : undefined;

  const change = (text: string) => {
    setTyped(text);
    const amount = read(text);
    if (amount === null || amount !== value) onChange(amount, text);
  };
  return (
    <Field
      {...rest}
      value={isTyped ? typed : value === null ? "" : write(value)}
      onChangeText={change}
      onFocus={() => setFocused(true)}
      onBlur={() => {
        setFocused(false);
        if (!isRefused || value !== null) setTyped(undefined);
      }}
      hint={francs ?? hint}
      error={isTyped && isRefused ? tError("caisse_invalid_amount") : error}
      placeholder={write(0)}
      suffix={currency}
      numeric
      keyboardType="decimal-pad"
      selectTextOnFocus
    />
  );
}
