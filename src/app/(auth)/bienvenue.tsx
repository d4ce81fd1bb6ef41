export { WelcomeScreen as default } from "@/shell/signIn/WelcomeScreen";
