// `npm run simulate -- --seed 1 --histories 20000`: random histories of people, tills, phones and networks against the
// app's own session, outbox and write modules. Stops at the first in which money is lost, doubled, sent in another
// person's name or out of order, and prints the shortest form of it. Beside each, a person who decides on payments and
// counts: nothing may be done twice, or told as done when it isn't.
import { parseArgs } from "node:util";
import { playDecisions } from "../simulation/decisions";
import { playHistory } from "../simulation/history";
import { shortestHistory } from "../simulation/shortestHistory";

const { values } = parseArgs({
  options: { seed: { type: "string", default: "1" }, histories: { type: "string", default: "300" } },
});
const [first, histories] = [Number(values.seed), Number(values.histories)];
let seed = first;

function fail(why: string): never {
  console.log(`✗ seed ${seed}: ${why}`);
  process.exit(1);
}

async function main(): Promise<void> {
  if (!Number.isInteger(first) || !(histories >= 1)) fail("--seed and --histories take whole numbers");
  let writes = 0;
  for (; seed < first + histories; seed++) {
    const played = await playHistory(seed);
    const decided = await playDecisions(seed);
    writes += played.writes + decided.writes;
    if (decided.wrongs.length) {
      await playDecisions(seed, console.log);
      fail(decided.wrongs.join("; "));
    }
    if (!played.wrongs.length) continue;
    const { lines, wrongs } = await shortestHistory(seed);
    for (const line of lines) console.log(line);
    fail(wrongs.join("; "));
  }
  console.log(`✓ ${histories} histories with ${writes} writes: all money arrived once, in order, in its person's name`);
}

console.warn = () => {}; // the modules tell of each refusal of the phone
process.on("unhandledRejection", (failure) => fail((failure as Error).stack ?? String(failure)));
void main();
