export { SignInReturnScreen as default } from "@/shell/signIn/SignInReturnScreen";
