/*
 * Shows what a screen displays when it has no data: loading, waiting for the network, empty or
 * failed, and then the alert notes. No request is made; each component gets a small literal in
 * place of a query or an error.
 */
import FileText from "lucide-react-native/icons/file-text";
import Plus from "lucide-react-native/icons/plus";
import { AlertNote } from "@/ui/AlertNote";
import { EmptyState } from "@/ui/EmptyState";
import { ErrorState } from "@/ui/ErrorState";
import { Shelf } from "@/ui/gallery/Shelf";
import { PendingState } from "@/ui/PendingState";
import { Screen } from "@/ui/Screen";
import { Skeleton, SkeletonGroup } from "@/ui/Skeleton";

/**
 * Each code becomes a bare error object with a shelf of its own. The last one shows what the user
 * sees for a code without a dedicated text.
 */
const codes = ["erp_forbidden", "network", "space_unreachable", "invoice_not_found", "unheard_of"];

/**
 * In React Query, "paused" means that the query wants to fetch but has no network, so it is shown
 * apart from "fetching".
 */
export default function States() {
  return (
    <Screen title="States" back>
      <Shelf name="loading">
        <PendingState query={{ fetchStatus: "fetching" }} />
        <PendingState query={{ fetchStatus: "fetching" }} rows={2} avatar={false} />
        <SkeletonGroup>
          <Skeleton width="60%" height={24} />
        </SkeletonGroup>
      </Shelf>
      <Shelf name="waiting for the network">
        <PendingState query={{ fetchStatus: "paused" }} />
      </Shelf>
      <Shelf name="empty">
        <EmptyState
          icon={FileText}
          title="Aucune facture"
          body="Votre première facture apparaîtra ici."
          action={{ label: "Nouvelle facture", icon: Plus, onPress: () => {} }}
          secondary={{ label: "Importer", onPress: () => {} }}
        />
        <EmptyState title="Aucun résultat" />
      </Shelf>
      {codes.map((code) => (
        <Shelf key={code} name={code}>
          <ErrorState error={{ code }} onRetry={() => {}} />
        </Shelf>
      ))}
      <Shelf name="notes">
        <AlertNote title="Connexion refusée" message="Identifiant ou mot de passe incorrect." />
        <AlertNote
          title="Connexion interrompue"
          message="Le navigateur a été fermé."
          onClose={() => {}}
          closeLabel="Fermer"
        />
      </Shelf>
    </Screen>
  );
}
