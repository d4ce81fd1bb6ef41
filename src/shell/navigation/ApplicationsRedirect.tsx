import { useLeaveTo } from "./useLeaveTo";

/** The apps are listed on the home. */
export function ApplicationsRedirect() {
  useLeaveTo("/accueil");
  return null;
}
