import { SPACES } from "./faults";
import type { Inspection } from "./inspection";
import type { Intent, Judge } from "./judge";
import type { Person, Space } from "./space";

/**
 * What must hold once all was well for long enough. Without steady keys an employee's next session has another
 * principal key, and takes over what the ones before left.
 */
export function createVerdict(judge: Judge, onPhone: Inspection, space: Space, hasSteadyKeys: boolean) {
  const { accuse, intentOf, intents, isApplied, nameOf, owed } = judge;
  const stoppedNow = () =>
    new Set(onPhone.items().map(({ failedAt, body }) => (failedAt ? intentOf(body) : undefined)));

  /** Their writes had all the time they need. */
  function checkThrough({ name }: Person): void {
    const stopped = stoppedNow();
    for (const made of intents) {
      if (made.by !== name || isApplied(made) || stopped.has(made) || made.excused || made.isDamaged) continue;
      if (made.told === "queued" || made.wasCutOff) accuse(`${nameOf(made)} lost`);
    }
  }

  function checkOrder(name: string, where: string): void {
    const isTheirs = (made: Intent) => made.by === name && made.space === where && made.place;
    const inOrder = space.applied.map(intentOf).filter(isTheirs);
    inOrder.forEach((made, index) => {
      const next = inOrder[index + 1];
      if (next && next.place! < made.place!) accuse(`#${next.n} of ${name} after #${made.n}`);
    });
  }

  function conclude(people: readonly Person[]): void {
    const stopped = stoppedNow();
    for (const { body, failedAt } of onPhone.items()) {
      const made = intentOf(body);
      if (!failedAt && !made.isDamaged && !isApplied(made)) accuse(`${nameOf(made)} still waits`);
    }
    for (const made of owed.values())
      if (!isApplied(made) && !stopped.has(made) && !onPhone.isInCart(made.n)) accuse(`${nameOf(made)} never settled`);
    for (const { n, who, by, photo } of space.applied) {
      if (who !== by) accuse(`#${n} of ${by} applied under ${who}`);
      if (photo === "") accuse(`#${n} applied with an empty photo`);
    }
    for (const made of intents) {
      const times = space.applied.filter(({ n }) => n === made.n).length;
      if (times > 1 && !made.isDamaged) accuse(`${nameOf(made)} applied ${times} times`);
    }
    if (!hasSteadyKeys) return; // what was taken over comes later
    for (const { name } of people) for (const where of SPACES) checkOrder(name, where);
  }

  return { checkThrough, conclude };
}
