/** Where the phone keeps a person's carts. */
export const cartsKeyOf = (owner: string): string => `tembra.carts.${owner}`;
