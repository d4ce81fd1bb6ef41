import { Children, type ReactNode } from "react";
import type { Icon } from "@/ui/icon";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";

export type Fact = {
  icon?: Icon;
  label: string;
  value?: string | null | false;
  mono?: boolean; // numbers to read out: the label in front, the value beside it
  onPress?(): void;
};

/** The facts that there are. Without any: the text of `none`, or nothing. */
export function Facts({ title, rows, none }: { title?: string; rows: Fact[]; none?: string }) {
  const known = rows.filter(({ value }) => value);
  if (!known.length && !none) return null;
  return (
    <Section title={title}>
      <ListGroup inset={known.some(({ icon }) => icon) ? 68 : 16}>
        {known.map((fact) => (
          <FactRow key={fact.label} {...fact} />
        ))}
        {!known.length && <ListRow icon={rows[0]?.icon} iconTone="neutral" title={none!} titleLines={2} />}
      </ListGroup>
    </Section>
  );
}

function FactRow({ icon, label, value, mono, onPress }: Fact) {
  const text = value || "";
  const props = { icon, onPress, accessibilityLabel: `${label}, ${text}` };
  if (!mono) return <ListRow {...props} title={text} titleLines={3} subtitle={label} />;
  return <ListRow {...props} title={label} trailing={<MonoValue>{text}</MonoValue>} chevron={!!onPress} />;
}

const MonoValue = ({ children }: { children: string }) => (
  <T variant="mono" color={colors.foreground} numberOfLines={1} style={{ flexShrink: 1 }}>
    {children}
  </T>
);

/** A titled block of rows; nothing without rows. */
export function RowGroup({ title, inset, children }: { title: string; inset?: number; children: ReactNode }) {
  if (!Children.toArray(children).length) return null;
  return (
    <Section title={title}>
      <ListGroup inset={inset}>{children}</ListGroup>
    </Section>
  );
}
