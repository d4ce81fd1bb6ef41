import Ellipsis from "lucide-react-native/icons/ellipsis";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import { useConnectivity } from "@/offline/connectivity";
import { Button } from "@/ui/Button";
import { ConfirmSheet } from "@/ui/ConfirmSheet";
import { IconButton } from "@/ui/IconButton";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Sheet } from "@/ui/Sheet";
import { T } from "@/ui/T";
import { colors, spacing } from "@/ui/theme";
import { toast } from "@/ui/toast";
import { hasRecordActions, type RecordAction, splitRecordActions } from "./recordActions";

type ActionBarProps = { actions: RecordAction[]; needsNetworkLabel?: string };

/** A record screen's footer: what can be done, with what needs a confirmation or the network. */
export function ActionBar({ actions, needsNetworkLabel }: ActionBarProps) {
  const t = useTranslations("app.form.actions");
  const { online } = useConnectivity();
  const { run, running, confirmation } = useActions();
  const [isMoreOpen, setMoreOpen] = useState(false);
  const { primary, secondaries, more } = splitRecordActions(actions);
  const [offered, setOffered] = useState(more); // as the sheet opened: nothing moves under the finger
  const joining = isMoreOpen ? more.filter(({ key }) => !offered.some((one) => one.key === key)) : [];
  if (joining.length) setOffered([...joining, ...offered]); // the rights came: above the others, which stay in their place
  if (!hasRecordActions(actions)) return null;

  const openMore = () => {
    setOffered(more);
    setMoreOpen(true);
  };
  const needsNetwork = ({ network }: RecordAction) => network === "required" && !online;
  const isBusy = ({ key, loading }: RecordAction) => !!loading || running.includes(key);
  const button = (action: RecordAction, variant: "primary" | "neutral") => (
    <Button
      key={action.key}
      label={action.label}
      icon={action.icon}
      variant={variant}
      loading={isBusy(action)}
      disabled={action.disabled || needsNetwork(action)}
      onPress={() => run(action)}
      style={styles.button}
    />
  );
  const buttons = secondaries.map((action) => button(action, "neutral"));
  if (primary) buttons.push(button(primary, "primary"));
  const last = buttons.pop();
  return (
    <>
      <View style={[styles.row, styles.bar]}>
        {buttons}
        <View style={[styles.row, styles.last]}>
          {last}
          {more.length > 0 && <IconButton icon={Ellipsis} label={t("more")} onPress={openMore} />}
        </View>
      </View>
      {actions.some((action) => !action.hidden && needsNetwork(action)) && (
        <T variant="caption" color={colors.mutedForeground} style={styles.note}>
          {needsNetworkLabel ?? t("needsNetwork")}
        </T>
      )}
      <Sheet visible={isMoreOpen} onClose={() => setMoreOpen(false)} title={t("more")}>
        <ListGroup inset={offered.some(({ icon }) => icon) ? 68 : 16}>
          {offered.map((action) => (
            <ListRow
              key={action.key}
              icon={action.icon}
              iconTone={action.tone === "danger" ? "danger" : "brand"}
              title={action.label}
              titleLines={2}
              subtitle={needsNetwork(action) ? t("needsNetwork") : undefined}
              destructive={action.tone === "danger"}
              disabled={action.disabled || isBusy(action) || needsNetwork(action)}
              chevron={false}
              onPress={() => {
                setMoreOpen(false);
                run(action);
              }}
            />
          ))}
        </ListGroup>
      </Sheet>
      {confirmation}
    </>
  );
}

/** Runs an action once at a time, after its confirmation if it has one. */
function useActions() {
  const t = useTranslations("app.ui.common");
  const [running, setRunning] = useState<string[]>([]);
  const [asked, setAsked] = useState<RecordAction>(); // stays while the sheet closes over its texts
  const [isAsking, setAsking] = useState(false);

  const run = (action: RecordAction) => {
    const { key, confirm, onPress } = action;
    if (confirm) {
      setAsked(action);
      setAsking(true);
      return;
    }
    if (running.includes(key)) return;
    setRunning((keys) => [...keys, key]);
    void new Promise((done) => done(onPress()))
      .catch(() => toast.show({ message: t("actionFailed"), tone: "danger" }))
      .then(() => setRunning((keys) => keys.filter((other) => other !== key)));
  };
  const confirmation = (
    <ConfirmSheet
      visible={isAsking}
      onClose={() => setAsking(false)}
      title={asked?.confirm?.title ?? ""}
      message={asked?.confirm?.message ?? ""}
      confirmLabel={asked?.confirm?.confirmLabel ?? ""}
      cancelLabel={asked?.key.startsWith("cancel") ? t("back") : undefined} // beside "Annuler la facture", "Annuler" would pass for it
      tone={asked?.tone === "danger" ? "danger" : "primary"}
      onConfirm={async () => void (await asked?.onPress())}
    />
  );
  return { run, running, confirmation };
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: spacing.sm },
  bar: { flexWrap: "wrap" }, // without room for two beside each other, the first has a row of its own
  last: { flexGrow: 1, flexShrink: 1, alignItems: "flex-end", justifyContent: "flex-end" },
  button: { flexGrow: 1, flexShrink: 1 },
  note: { textAlign: "center" },
});
