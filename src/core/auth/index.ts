export type { CurrentSpace } from "@/core/currentSpace";
export { CurrentSpaceProvider, useAppMode, useCurrentSpace } from "@/core/currentSpace";
export { AuthProvider, useAuth, useAuthStart } from "./AuthProvider";
export { BROWSER, getDiscovery } from "./accountSession";
export { completeBrowserSession, issueMontreeParTentative } from "./accountSignIn";
export type { AuthState } from "./auth";
export { onSignOut, sessions } from "./auth";
export { forgetAtSignOut } from "./forgetAtSignOut";
export { decodeJwt } from "./jwt";
export { canalRetourOidcApp, RetourOidcIndisponible, redirectionOidc, routeDuRetourOidc } from "./returnAddress";
export type { Session, SessionKind, SignOutNotice } from "./session";
export type { MessageConnexion } from "./signInMessage";
export {
  cleMessageConnexion,
  effacerMessageConnexion,
  retenirIssueConnexion,
  signalerEchecConnexion,
  useMessageConnexion,
} from "./signInMessage";
export type { IssueConnexion } from "./signInReturn";
export {
  ATTENTE_RETOUR_CONNEXION_MS,
  DUREE_DEMANDE_CONNEXION_MS,
  estRetourConnexion,
  lienDeLaDemande,
  parametresRetourConnexion,
} from "./signInReturn";
