import { type Ref, useRef, useState } from "react";
import type { TextInput, TextInputProps } from "react-native";

type Given = Pick<TextInputProps, "onFocus" | "onBlur"> & { ref?: Ref<TextInput> };

/** For a text input in a box of its own: the box shows the input's focus, and a tap on the box gives it. */
export function useInputFocus({ ref, onFocus, onBlur }: Given = {}) {
  const input = useRef<TextInput>(null);
  const [isFocused, setFocused] = useState(false);
  const props = {
    ref(element: TextInput | null) {
      input.current = element;
      if (typeof ref === "function") return ref(element);
      if (ref) ref.current = element;
    },
    onFocus(event) {
      setFocused(true);
      onFocus?.(event);
    },
    onBlur(event) {
      setFocused(false);
      onBlur?.(event);
    },
  } satisfies TextInputProps & { ref: Ref<TextInput> };
  return { isFocused, focus: () => input.current?.focus(), props };
}
