import { useEffect, useRef, useState } from "react";
import { useTranslations } from "use-intl";
import { STOCK_BACKORDER_CHOICES, type StockOperation, type StockValidateAnswer } from "@/contract/stock";
import { type ErpRecord, readNow, useSheet, useVerbs } from "@/erp/framework";
import { type DoneLine, isDoneWith } from "./processing";

type Choice = (typeof STOCK_BACKORDER_CHOICES)[number];
type Question = Extract<StockValidateAnswer, { missing: unknown }>;
type Validated = Exclude<StockValidateAnswer, Question>;

const isQuestion = (answer: StockValidateAnswer): answer is Question => answer.status === "backorder_required";

/** Makes what was typed the stock. Where something is missing, the space asks first what becomes of it. */
export function useValidation(record: ErpRecord<StockOperation>, leave: () => void, onDone: () => void) {
  const t = useTranslations("erp.stock.process");
  const verbs = useVerbs(record);
  const finishing = useSheet<Question["missing"]>();
  const [isDone, setDone] = useState(false);

  async function validate(lines: DoneLine[], backorder: Choice): Promise<void> {
    const result = await verbs.run<StockValidateAnswer>({
      key: backorder,
      path: "validate",
      body: { lines, backorder },
      makes: true,
      asks: isQuestion,
      wasApplied: async () => isDoneWith(await readNow(record), lines),
      record: (answer) => (answer as Validated).operation,
      done(answer) {
        const { operation, backorder: rest } = answer as Validated;
        const { reference } = operation;
        return rest ? t("doneWithBackorder", { reference, backorder: rest.reference }) : t("done", { reference });
      },
      after() {
        setDone(true);
        finishing.onClose();
        leave();
      },
    });
    if (!result) return;
    if (result.status === "sent" && isQuestion(result.data)) return finishing.open(result.data.missing);
    finishing.onClose();
    onDone();
  }

  // Closed, and the last answer was lost: the same request again tells whether it was this validation.
  const { running } = verbs;
  const hasAsked = useRef(false);
  const isClosed = record.data?.canProcess === false;
  const choice = STOCK_BACKORDER_CHOICES.find(verbs.unanswered);
  useEffect(() => {
    if (!isClosed || !choice || running || hasAsked.current) return;
    hasAsked.current = true;
    void validate((verbs.unanswered(choice)!.body as { lines: DoneLine[] }).lines, choice);
  });
  return { validate, finishing, running, isDone };
}
