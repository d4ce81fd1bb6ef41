export class DelaiDepasse extends Error {
  override name = "DelaiDepasse";
  constructor() {
    super("delai_depasse");
  }
}

/** The operation's result, or a failure once the time has run out. The operation itself goes on unobserved. */
export async function bornerDelai<T>(operation: Promise<T>, ms: number): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_, refuse) => {
    timer = setTimeout(() => refuse(new DelaiDepasse()), ms);
  });
  return Promise.race([operation, limit]).finally(() => clearTimeout(timer));
}
