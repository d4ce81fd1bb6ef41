import { Children, isValidElement, type ReactNode } from "react";
import type { Icon } from "@/ui/icon";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { say } from "@/ui/say";
import { T, useRoom } from "@/ui/T";

export type Fact = {
  icon?: Icon;
  label: string;
  value?: string | null | false;
  mono?: boolean; // numbers to read out: the label in front, the value beside it
  onPress?(): void;
};

type FactsProps = { title?: string; rows: Fact[]; none?: Pick<Fact, "icon" | "label"> };

const NARROW = 360; // points of the screen, at the phone's ordinary font size
const SHORT = 16; // letters

/** The facts that there are. Without any: what `none` says, or nothing. */
export function Facts({ title, rows, none }: FactsProps) {
  const known = rows.filter(({ value }) => value);
  if (!known.length && !none) return null;
  return (
    <Section title={title}>
      <ListGroup inset={known.some(({ icon }) => icon) ? 68 : 16}>
        {known.map((fact) => (
          <FactRow key={fact.label} {...fact} />
        ))}
        {!known.length && none && <ListRow icon={none.icon} iconTone="neutral" title={none.label} titleLines={2} />}
      </ListGroup>
    </Section>
  );
}

function FactRow({ icon, label, value, mono, onPress }: Fact) {
  const text = value || "";
  const props = { icon, onPress, accessibilityLabel: say(label, text) };
  // Where both have no room side by side, one of them would be cut.
  const isBeside = useRoom() >= NARROW && text.length <= SHORT;
  if (!mono || !isBeside) return <ListRow {...props} title={text} titleLines={0} subtitle={label} />;
  return <ListRow {...props} title={label} trailing={<T variant="mono">{text}</T>} chevron={!!onPress} />;
}

/** A titled block of rows; nothing without rows. */
export function RowGroup({ title, inset, children }: { title?: string; inset?: number; children: ReactNode }) {
  if (!Children.toArray(children).some(isValidElement)) return null; // an empty text is no row
  return (
    <Section title={title}>
      <ListGroup inset={inset}>{children}</ListGroup>
    </Section>
  );
}
