import type { RecordLink } from "@/contract/fields";
import { hrefOf } from "@/erp/framework/open";
import { useErpContext } from "@/erp/framework/space";
import { useGroupTexts } from "@/erp/framework/texts";
import { domainsOf, visibleDomain } from "@/shell/domains/registry";
import type { Icon } from "@/ui/icon";
import { RECORDS, type RecordKind, type RecordName } from "./recordKinds";
import { useSpace } from "./records";
import { type LinkTarget, SmartButtons } from "./SmartButtons";

export type RecordTarget = {
  to: RecordName;
  label(count: number): string;
  icon?: Icon; // that of the kind
  state?(state: string): string | undefined; // the kind's own names
};

type RecordLinksProps = { links?: RecordLink[] | null; targets: Record<string, RecordTarget> };

/** The records linked to this one, by the names that their links bear. None of an app that the space lacks. */
export function RecordLinks({ links, targets }: RecordLinksProps) {
  const space = useSpace();
  const domains = domainsOf(useErpContext(space).data);
  const stateName = useStateNames();
  const known = Object.entries(targets).flatMap(([key, { to, label, icon, state }]) => {
    const { route, icon: ownIcon } = RECORDS[to];
    if (!visibleDomain(route.split("/")[0]!, domains)) return [];
    const target: LinkTarget = {
      icon: icon ?? ownIcon,
      label,
      href: (id) => hrefOf(space, to, id),
      state: state ?? ((name) => stateName(to, name)),
    };
    return [[key, target] as const];
  });
  return <SmartButtons links={links ?? []} targets={Object.fromEntries(known)} />;
}

function useStateNames() {
  const text = useGroupTexts("erp");
  return (name: RecordName, state: string): string | undefined => {
    const { states, stateKeys = {} }: RecordKind = RECORDS[name];
    return states && text(`${states.replace("erp.", "")}.${stateKeys[state] ?? state}`);
  };
}
