import type { Any } from "./engine";

/** A native module of which only some members are played. The others take any call, and answer nothing. */
export const withOthers = (members: object, later: () => Promise<unknown>): Any =>
  new Proxy(members, {
    get(known, name) {
      if (name in known || typeof name !== "string" || /^(then|toJSON|__|\$\$)/.test(name))
        return Reflect.get(known, name);
      return () => (name.endsWith("Async") ? later() : undefined);
    },
  });
