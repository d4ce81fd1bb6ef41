import * as carts from "../cart/carts";
import { createCommit } from "./createCommit";
import { enqueueOfflineSale } from "./offlineSale";

export const commitOfflineSale = createCommit({ carts, enqueue: enqueueOfflineSale });
