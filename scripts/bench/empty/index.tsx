import { useState } from "react";
import { Text, TextInput, View } from "react-native";

/** The floor: what a page costs that has only a text and a field. */
export default function EmptyPage() {
  const [text, setText] = useState("");
  return (
    <View>
      <Text>Tembra</Text>
      <TextInput value={text} onChangeText={setText} />
    </View>
  );
}
