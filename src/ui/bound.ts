import type { ReactNode } from "react";

const MAY_BREAK = / [?!:;»]|« /;

/** French has a space before "?", "!", ":", ";" and "»", and after "«": no line may break there. */
export function bound(content: ReactNode): ReactNode {
  if (Array.isArray(content)) return content.map(bound);
  if (typeof content !== "string" || !MAY_BREAK.test(content)) return content;
  return content.replace(/ ([?!:;»])/g, "\u00a0$1").replace(/« /g, "«\u00a0");
}
