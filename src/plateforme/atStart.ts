// What must happen in every run of the app, whether or not one of these screens opens. Keep it light.
import "./start/draftKey";
import { nettoyerGesteCarteAuDemarrage } from "./returns/cardGesture";

void nettoyerGesteCarteAuDemarrage();
