import { createLocalStore } from "./createLocalStore";
import { kv } from "./device/kv";

export const localStore = createLocalStore(kv);
