import { useState } from "react";
import { useTranslations } from "use-intl";
import type { STOCK_BACKORDER_CHOICES, StockOperation, StockValidateAnswer } from "@/contract/stock";
import { type ErpRecord, leaveScreen, useSheet, useVerbs } from "@/erp/framework";

type Choice = (typeof STOCK_BACKORDER_CHOICES)[number];
type Question = Extract<StockValidateAnswer, { status: string }>;
type Validated = Exclude<StockValidateAnswer, Question>;
type Line = { moveId: number; quantity: number };

/** Makes what was typed the stock. Where something is missing, the space asks first what becomes of it. */
export function useValidation(record: ErpRecord<StockOperation>, screen: string, onDone: () => void) {
  const t = useTranslations("erp.stock.process");
  const verbs = useVerbs(record);
  const finishing = useSheet<Question["missing"]>();
  const [isDone, setDone] = useState(false);

  async function validate(lines: Line[], backorder: Choice): Promise<void> {
    const result = await verbs.run<StockValidateAnswer>({
      key: backorder,
      path: "validate",
      body: { lines, backorder },
      asks: ({ status }) => status === "backorder_required",
      record: (answer) => (answer as Validated).operation,
      done(answer) {
        const { operation, backorder: rest } = answer as Validated;
        const { reference } = operation;
        return rest ? t("doneWithBackorder", { reference, backorder: rest.reference }) : t("done", { reference });
      },
      after() {
        setDone(true);
        finishing.onClose();
        leaveScreen(screen);
      },
    });
    if (result?.status === "sent" && result.data.status) return finishing.open(result.data.missing);
    if (!result) return;
    finishing.onClose();
    onDone();
  }
  return { validate, finishing, running: verbs.running, isDone };
}
