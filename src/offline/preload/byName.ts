const { compare } = new Intl.Collator("fr"); // one for all: making it costs a phone more than comparing

export const byName = (one: { id: number; name: string }, other: { id: number; name: string }): number =>
  compare(one.name, other.name) || one.id - other.id;
