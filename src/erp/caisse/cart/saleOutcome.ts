import { claimDirectOutcome, endDirect, flushDirect, leaveDirect, snapshot } from "@/offline/outbox/phoneOutbox";
import * as carts from "./carts";
import { createSaleOutcome } from "./createSaleOutcome";

export {
  doneSalesOf,
  formerSalesOf,
  isOnItsWay,
  isUnknownSale,
  type PendingSale,
  pendingSaleOf,
  type SaleResult,
  saleScope,
} from "./createSaleOutcome";

export const { closeSale, sameSale, applySaleOutcome, confirmVerified } = createSaleOutcome({
  outbox: { snapshot, endDirect, leaveDirect, flushDirect, claimDirectOutcome },
  carts,
});
