import { forgetAtSignOut } from "@/core/auth/forgetAtSignOut";

/** Where the phone keeps a person's unfinished request for a space. */
export const draftKeyOf = (principalKey: string): string => `tembra.plateforme.draft.${principalKey}`;

forgetAtSignOut(draftKeyOf); // in a run without the form too
