import { useOnboardingGate } from "@/plateforme/presentation/gate";
import { Index } from "@/shell/Index";

export default function Start() {
  return <Index presentation={useOnboardingGate()} />;
}
