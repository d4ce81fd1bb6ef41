// The stack of one tab. A screen opened directly has the tab's first screen beneath it.
export { PlainStack as TabStack } from "./PlainStack";

export const applis = { anchor: "accueil" };
export const chats = { anchor: "discussions" };
export const activites = { anchor: "activite" };
export const compte = { anchor: "compte" };
