import { playDecisions } from "./decisions";
import { playHistory } from "./history";

test("whatever happens to phone and network, money arrives once, in order, in its person's name", async () => {
  jest.spyOn(console, "warn").mockImplementation(() => {}); // each refusal of the phone
  for (let seed = 1; seed <= 300; seed++) {
    const { wrongs } = await playHistory(seed);
    expect({ seed, wrongs }).toEqual({ seed, wrongs: [] }); // `npm run simulate -- --seed …` prints it
  }
}, 120_000);

test("whatever happens to the network, what a person decides is done once, and only then called done", async () => {
  for (let seed = 1; seed <= 500; seed++) {
    const { wrongs } = await playDecisions(seed);
    expect({ seed, wrongs }).toEqual({ seed, wrongs: [] });
  }
}, 120_000);
