import { Field, type FieldProps } from "@/ui/Field";

const LENGTH = 1000;

type SessionNoteProps = Pick<FieldProps, "label" | "placeholder" | "editable"> & {
  value: string;
  onChange(note: string): void;
};

/** What the cashier notes at the opening and at the closing. */
export const SessionNote = ({ onChange, ...field }: SessionNoteProps) => (
  <Field {...field} onChangeText={onChange} maxLength={LENGTH} multiline optional />
);
