export { PushPreferencesScreen as default } from "@/plateforme/account/PushPreferencesScreen";
