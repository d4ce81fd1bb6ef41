import { useMoneyFormat } from "@/ui/useMoneyFormat";
import { SlipQuantityTotal, type SlipQuantityTotalProps } from "./SlipQuantityTotal";

type SlipTotalProps = Pick<SlipQuantityTotalProps, "label" | "caption" | "status" | "align"> & {
  amount: number;
  currency?: string;
  amountCdf?: number;
};

export function SlipTotal({ amount, currency = "USD", amountCdf, ...total }: SlipTotalProps) {
  const { format, cdf } = useMoneyFormat();
  return <SlipQuantityTotal {...total} value={format(amount, currency)} also={cdf({ amount, currency, amountCdf })} />;
}
