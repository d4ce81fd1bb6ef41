/** A space's address is its subdomain, a dot and this domain. A setting of the build. */
export const SPACE_DOMAIN = process.env.EXPO_PUBLIC_SPACE_DOMAIN || "tembra.cd";
