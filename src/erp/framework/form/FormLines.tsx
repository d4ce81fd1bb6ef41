import { View } from "react-native";
import { LineEditor, type Lines } from "@/erp/framework/lines/LineEditor";
import type { EditorLine } from "@/erp/framework/lines/lineValues";
import { useSpace } from "@/erp/framework/record/records";
import { type Bound, useField } from "./fields";

/** The lines of a document, with all the settings of their editor. */
export function FormLines<Values, Name extends keyof Values>(props: Bound<Values, Name> & Lines) {
  const space = useSpace();
  const { anchor, value, change, frame } = useField(props);
  return (
    <View {...anchor}>
      <LineEditor
        {...(props as Lines)}
        space={space}
        lines={value as EditorLine[]}
        onChange={(lines) => change(lines as Values[Name])}
        error={frame.error}
      />
    </View>
  );
}
