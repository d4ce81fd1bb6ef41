const DENIED = ["odoo_access_denied", "erp_forbidden"];

/** The code that selects a failure's text: "generic" for anything that bears none. */
export function errorCode(failure: unknown): string {
  const code = typeof failure === "object" && failure !== null && "code" in failure ? failure.code : undefined;
  return typeof code === "string" ? code : "generic";
}

/** The space grants this person no access: another attempt would change nothing. */
export const isAccessDenied = (failure: unknown): boolean => DENIED.includes(errorCode(failure));
