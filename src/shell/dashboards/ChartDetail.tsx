import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { type ReactNode, useState } from "react";
import { StyleSheet } from "react-native";
import { Button } from "@/ui/Button";
import { spacing } from "@/ui/theme";

type ChartDetailProps = { show: string; hide: string; children(): ReactNode };

/** The figures behind a chart, for whoever asks for them. */
export function ChartDetail({ show, hide, children }: ChartDetailProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Button
        label={isOpen ? hide : show}
        icon={isOpen ? ChevronUp : ChevronDown}
        variant="ghost"
        size="md"
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.toggle}
      />
      {isOpen && children()}
    </>
  );
}

const styles = StyleSheet.create({
  toggle: { alignSelf: "flex-start", marginLeft: -18, marginBottom: -spacing.sm },
});
