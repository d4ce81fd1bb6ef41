import { onSignOut } from "@/core/auth/auth";
import { localStore } from "@/core/localStore";
import { cartsKeyOf } from "./sale/cartsKey";

// One's own sign-out takes the carts off the phone, in a run that never opened the till too.
onSignOut("after", ({ reason, principalKey }) =>
  reason === "user" && principalKey ? localStore.remove(cartsKeyOf(principalKey)) : undefined,
);
