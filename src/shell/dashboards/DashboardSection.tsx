import type { AccueilDashboardSection, DashboardSectionOf } from "@/contract/accueil";
import { dashboardIcon } from "@/shell/domains/registry";
import { Card } from "@/ui/Card";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { Section } from "@/ui/Section";
import { T } from "@/ui/T";
import { colors } from "@/ui/theme";
import { ColumnsChart } from "./ColumnsChart";
import { RankedBars } from "./RankedBars";
import { TableRows } from "./TableRows";

type Open = { onOpen: (app: string) => void }; // another dashboard

export function DashboardSection({ section, onOpen }: { section: AccueilDashboardSection } & Open) {
  const { title, subtitle, empty } = section;
  return (
    <Section title={title} description={subtitle || undefined}>
      {isEmpty(section) ? (
        <Card>
          <T variant="small" color={colors.inkSoft}>
            {empty}
          </T>
        </Card>
      ) : (
        <Content section={section} onOpen={onOpen} />
      )}
    </Section>
  );
}

const isEmpty = (section: AccueilDashboardSection): boolean =>
  !section.rows.length || (section.type === "columns" && !section.rows.some(({ values }) => values.some(Boolean)));

function Content({ section, onOpen }: { section: AccueilDashboardSection } & Open) {
  switch (section.type) {
    case "columns":
      return (
        <Card>
          <ColumnsChart section={section} />
        </Card>
      );
    case "bars":
      return <RankedBars section={section} />;
    case "table":
      return <TableRows section={section} />;
    default: // also what a newer platform may send
      return <ListRows section={section} onOpen={onOpen} />;
  }
}

function ListRows({ section: { rows }, onOpen }: { section: DashboardSectionOf<"list"> } & Open) {
  return (
    <ListGroup inset={rows.some(({ app }) => app) ? undefined : 16}>
      {rows.map(({ key, title, text, meta, app }) => (
        <ListRow
          key={key}
          icon={app ? dashboardIcon(app) : undefined}
          title={title}
          subtitle={text}
          value={meta || undefined}
          onPress={app ? () => onOpen(app) : undefined}
        />
      ))}
    </ListGroup>
  );
}
