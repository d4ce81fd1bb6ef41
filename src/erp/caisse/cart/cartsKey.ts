/** Where the phone keeps a person's carts. */
export const cartsKeyOf = (owner: string): string => `tembra.carts.${owner}`;

/** By this the outbox's journal knows the sale of a cart. */
export const saleScope = (cartKey: string): string => `caisse:${cartKey}`;
export const cartOfScope = (scope: string): string => scope.slice(saleScope("").length);
