import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useTranslations } from "use-intl";
import { Later } from "@/ui/Later";
import { SearchBar } from "@/ui/SearchBar";
import { Sheet, type SheetProps } from "@/ui/Sheet";
import { spacing } from "@/ui/theme";

type SearchSheetProps = Pick<SheetProps, "visible" | "onClose" | "title" | "footer" | "children"> & {
  search: string;
  onSearch: (text: string) => void;
  placeholder?: string;
  onScan?: () => void;
};

const LEAST = 0.6; // of the screen's height

/** Searches among what it lists. It stays tall when little is found: the search must not sink under the thumb that types. */
export function SearchSheet({ search, onSearch, placeholder, onScan, children, ...sheet }: SearchSheetProps) {
  const t = useTranslations("app.form.many2one");
  const label = placeholder ?? t("search");
  const { height } = useWindowDimensions();
  return (
    <Sheet {...sheet}>
      <View style={[styles.content, { minHeight: height * LEAST }]}>
        <SearchBar value={search} onChangeText={onSearch} onScan={onScan} placeholder={label} label={label} />
        <Later>{children}</Later>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({ content: { gap: spacing.md } });
