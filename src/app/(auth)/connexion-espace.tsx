export { SpaceSignInScreen as default } from "@/shell/signIn/SpaceSignInScreen";
