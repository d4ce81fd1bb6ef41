import UserPlus from "lucide-react-native/icons/user-plus";
import { StyleSheet, View } from "react-native";
import { useTranslations } from "use-intl";
import type { Person } from "@/contract/agenda";
import { type Bound, useField } from "@/erp/framework/form/fields";
import { ValueChip } from "@/erp/framework/lookups/ValueChip";
import { useSpace } from "@/erp/framework/record/records";
import { useSheet } from "@/erp/framework/useSheet";
import { Button } from "@/ui/Button";
import { FieldFrame } from "@/ui/FieldFrame";
import { spacing } from "@/ui/theme";
import { PeoplePicker, type PeopleSource } from "./PeoplePicker";

/** The people of a form: each can be taken out, and more are picked together. */
export function FormPeople<Values, Name extends keyof Values>(props: Bound<Values, Name> & { source: PeopleSource }) {
  const t = useTranslations("erp.projets.people");
  const space = useSpace();
  const sheet = useSheet();
  const { anchor, value, change, frame } = useField(props);
  const people = value as Person[];
  const set = (next: Person[]) => change(next as Values[Name]);
  const names = people.map(({ name }) => name).join(", ");
  return (
    <View {...anchor}>
      <FieldFrame {...frame}>
        <View style={styles.field}>
          {people.length > 0 && (
            <View style={styles.people}>
              {people.map((person) => (
                <ValueChip
                  key={person.userId}
                  option={{ id: person.userId, label: person.name }}
                  disabled={false}
                  removeLabel={t("remove", { name: person.name })}
                  isPerson
                  onRemove={({ id }) => set(people.filter(({ userId }) => userId !== id))}
                />
              ))}
            </View>
          )}
          <Button
            variant="neutral"
            icon={UserPlus}
            label={t(people.length ? "change" : "add")}
            accessibilityLabel={`${frame.label}, ${names || t("nobody")}`}
            onPress={() => sheet.open()}
          />
        </View>
      </FieldFrame>
      <PeoplePicker
        visible={sheet.visible}
        onClose={sheet.onClose}
        title={frame.label ?? ""}
        space={space}
        source={props.source}
        selected={people}
        onDone={(picked) => {
          sheet.onClose();
          set(picked);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: spacing.sm },
  people: { flexDirection: "row", flexWrap: "wrap", gap: spacing.sm },
});
