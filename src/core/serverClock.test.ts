import { localStore } from "./localStore";
import { __resetClock, clockRead, noteServerTime } from "./serverClock";

const NOON = Date.parse("2026-03-02T12:00:00Z");
const SECOND = 1000;
const DAY = 86_400_000;

beforeEach(async () => {
  await localStore.remove("tembra.caisse.clock");
  __resetClock();
});

test("an answer corrects the phone's clock by two seconds or more", async () => {
  await noteServerTime(NOON + 10 * SECOND, NOON);
  expect(await clockRead(NOON)).toEqual({ now: NOON + 10 * SECOND, phone: NOON + 10 * SECOND });
  await noteServerTime(NOON + 11_999, NOON);
  expect((await clockRead(NOON)).phone).toBe(NOON + 10 * SECOND);
  await noteServerTime(NOON + 12_000, NOON);
  expect((await clockRead(NOON)).phone).toBe(NOON + 12 * SECOND);
});

test("a jump of more than a day waits for a second answer that agrees", async () => {
  await noteServerTime(NOON + 3 * DAY, NOON);
  expect((await clockRead(NOON)).phone).toBe(NOON);
  await noteServerTime(NOON + 4 * DAY, NOON);
  expect((await clockRead(NOON)).phone).toBe(NOON);
  await noteServerTime(NOON + 4 * DAY + 60 * SECOND, NOON);
  expect((await clockRead(NOON)).phone).toBe(NOON + 4 * DAY + 60 * SECOND);
});

test("time doesn't run back with the phone's clock, nor after a restart, until an answer says so", async () => {
  await noteServerTime(NOON, NOON);
  await clockRead(NOON);
  __resetClock();
  const hourBack = NOON - 3600 * SECOND;
  expect(await clockRead(hourBack)).toEqual({ now: NOON, phone: hourBack });
  await noteServerTime(NOON + 5 * SECOND, hourBack);
  expect(await clockRead(hourBack)).toEqual({ now: NOON + 5 * SECOND, phone: NOON + 5 * SECOND });
});
