/*
 * Fills a list with generated contacts, drawn as one group under a title that scrolls with them. A
 * refresh switches between 2000 rows and one, where the first row is also the last. The screen's
 * own scrolling is off because the list does it.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { GroupedCell, groupPosition } from "@/ui/GroupedCell";
import { List } from "@/ui/List";
import { ListRow } from "@/ui/ListRow";
import { Screen, useGutter } from "@/ui/Screen";
import { ScreenTitle } from "@/ui/ScreenTitle";

const names = ["Espérance Kabongo", "Mwamba et Fils", "Pharmacie du Lac", "Jean-Pierre Ilunga", "L'Étoile du Kivu"];
/**
 * Ids start at 1 and the names come round every five rows: index 5 gives "Espérance Kabongo 6".
 */
const contacts = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ id: index + 1, name: `${names[index % names.length]} ${index + 1}` }));

export default function LongList() {
  const gutter = useGutter();
  // Feeds the data, the title and the group position, so the three agree on which row is last.
  const [count, setCount] = useState(2000);
  return (
    <Screen back label="Long list" scroll={false}>
      <List
        data={contacts(count)}
        onRefresh={() => setCount(count === 1 ? 2000 : 1)}
        ListHeaderComponent={<ScreenTitle title={`${count} contacts`} size="md" />}
        ListHeaderComponentStyle={styles.header}
        contentContainerStyle={{ paddingHorizontal: gutter, paddingBottom: 32 }}
        renderItem={({ item, index }) => (
          <GroupedCell position={groupPosition(index, count)}>
            <ListRow
              avatar={item.name}
              title={item.name}
              subtitle="Bukavu"
              value={`${item.id},00 $`}
              onPress={() => {}}
            />
          </GroupedCell>
        )}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({ header: { paddingBottom: 24 } });
