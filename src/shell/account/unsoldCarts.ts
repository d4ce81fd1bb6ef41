type Count = (principalKey: string) => Promise<number>;
let count: Count = async () => 0;

/** The till says how many of a person's carts a sign-out would erase with something unsold in them. */
export function setUnsoldCartCount(next: Count): void {
  count = next;
}

export const countUnsoldCarts: Count = (principalKey) => count(principalKey).catch(() => 0);
