import { sessions } from "@/core/auth/auth";
import { fetchAnswer, putAnswer } from "@/offline/reads";
import type { Place } from "./records";

/** The record as the space has it at this moment. Fails when it can't be read. */
export async function readNow<T>({ path, key }: Place<T>): Promise<T> {
  const asker = sessions.current();
  const answer = await fetchAnswer<T>(path, {});
  if (sessions.current() === asker) putAnswer(key, answer);
  return answer;
}
