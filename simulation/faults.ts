import type { Random } from "@/offline/outbox/testing/time";

/** What goes wrong now. Numbers are probabilities. */
export type Faults = {
  online: boolean;
  drop: number; // requests and answers lost on their way
  server: number; // the platform in trouble
  slow: number; // up to 100 s
  unsure: number; // keys whose fate the space can't tell
  closed: boolean; // the space is closed
  write: number; // the phone refuses to store
  read: number; // the phone's store can't be read
  kill: number; // the app is stopped at a step of storage
};

export const noFaults: Faults = {
  online: true,
  drop: 0,
  server: 0,
  slow: 0,
  unsure: 0,
  closed: false,
  write: 0,
  read: 0,
  kill: 0,
};

const switches: { [Name in keyof Faults]: (random: Random) => Faults[Name] } = {
  online: ({ chance }) => chance(0.7),
  drop: ({ chance, random }) => (chance(0.4) ? random() * 0.6 : 0),
  server: ({ chance, random }) => (chance(0.3) ? random() * 0.7 : 0),
  slow: ({ chance }) => (chance(0.2) ? 0.3 : 0),
  unsure: ({ chance }) => (chance(0.2) ? 0.1 : 0),
  closed: ({ chance }) => chance(0.1),
  write: ({ chance, random }) => (chance(0.2) ? random() : 0),
  read: ({ chance, random }) => (chance(0.2) ? random() : 0),
  kill: ({ chance }) => (chance(0.3) ? 0.05 : 0),
};

/** Switches one fault on or off. Gives what to note of it. */
export function switchFault(faults: Faults, random: Random): string {
  const name = random.pick(Object.keys(switches) as (keyof Faults)[]);
  Object.assign(faults, { [name]: switches[name](random) });
  return `${name}: ${faults[name]}`;
}
