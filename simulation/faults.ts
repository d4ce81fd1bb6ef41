import type { Random } from "@/offline/outbox/testing/time";

/** What goes wrong now. Numbers are probabilities. */
export type Faults = {
  online: boolean;
  drop: number; // requests and answers lost on their way
  server: number; // the platform in trouble
  slow: number; // up to 100 s
  unsure: number; // keys whose fate the space can't tell
  closed: string; // this space is closed
  write: number; // the phone refuses to store
  read: number; // the phone's store can't be read
  kill: number; // the app is stopped at a step of storage
  clock: number; // by how many milliseconds the phone's clock is wrong
};

export const SPACES = ["lac", "kivu"] as const;
const MINUTE = 60_000;
const DAY = 1440 * MINUTE;
/** With its clock further off, a phone takes no certificate for valid: nothing arrives. */
export const FURTHEST = 60 * DAY;

export const noFaults: Faults = {
  online: true,
  drop: 0,
  server: 0,
  slow: 0,
  unsure: 0,
  closed: "",
  write: 0,
  read: 0,
  kill: 0,
  clock: 0,
};

const switches: { [Name in keyof Faults]: (random: Random) => Faults[Name] } = {
  online: ({ chance }) => chance(0.7),
  drop: ({ chance, random }) => (chance(0.4) ? random() * 0.6 : 0),
  server: ({ chance, random }) => (chance(0.3) ? random() * 0.7 : 0),
  slow: ({ chance }) => (chance(0.2) ? 0.3 : 0),
  unsure: ({ chance }) => (chance(0.2) ? 0.1 : 0),
  closed: ({ chance, pick }) => (chance(0.2) ? pick(SPACES) : ""),
  write: ({ chance, random }) => (chance(0.2) ? random() : 0),
  read: ({ chance, random }) => (chance(0.2) ? random() : 0),
  kill: ({ chance }) => (chance(0.3) ? 0.05 : 0),
  clock: ({ chance, pick }) => (chance(0.5) ? pick([-5000 * DAY, -20 * DAY, -10 * MINUTE, 10 * MINUTE, 3 * DAY]) : 0),
};

/** Switches one fault on or off. Gives what to note of it. */
export function switchFault(faults: Faults, random: Random): string {
  const name = random.pick(Object.keys(switches) as (keyof Faults)[]);
  Object.assign(faults, { [name]: switches[name](random) });
  if (name === "online" && faults.online && random.chance(0.7)) faults.clock = 0; // phones set it by the network
  return `${name}: ${faults[name]}`;
}
