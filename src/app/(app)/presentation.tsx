export { OnboardingScreen as default } from "@/plateforme/presentation/OnboardingScreen";
