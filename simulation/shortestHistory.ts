import { allSteps, playHistory } from "./history";

/** Of a history in which something goes wrong: the few steps that it takes, line by line, and what is wrong then. */
export async function shortestHistory(seed: number): Promise<{ lines: string[]; wrongs: string[] }> {
  let steps = allSteps;
  for (let size = steps.length / 2; size >= 1; size = Math.floor(size / 2))
    for (let from = 0; from < steps.length; ) {
      const fewer = steps.filter((_, index) => index < from || index >= from + size);
      if ((await playHistory(seed, fewer)).wrongs.length) steps = fewer;
      else from += size;
    }
  const lines: string[] = [];
  const { wrongs } = await playHistory(seed, steps, (line) => lines.push(line));
  const accused = wrongs.join().match(/#\d+ /g) ?? [];
  const isTelling = (line: string) => !line.includes("#") || accused.some((write) => line.includes(write));
  return { lines: lines.filter(isTelling), wrongs };
}
