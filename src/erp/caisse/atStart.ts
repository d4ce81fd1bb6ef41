import { onSignOut } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";
import { setUnsoldCartCount } from "@/shell/account/unsoldCarts";
import { countUnsold, eraseCarts } from "./cart/eraseCarts";
import { followConfirmedSales } from "./offline/drawer";

// At each start: a run may end without the till being opened.
onSignOut("after", ({ reason, principalKey }) =>
  reason === "user" && principalKey ? eraseCarts(localStore, principalKey) : undefined,
);
setUnsoldCartCount((principalKey) => countUnsold(localStore, principalKey));
followConfirmedSales();
