// A phone with the app on it: the Android bundle over a played native side, and what a test does with both.
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { setImmediate as turn } from "node:timers/promises";
import type { ExpoConfig } from "expo/config";
import { createEngine, type Report } from "./engine";
import { installExpo, type Person } from "./expo";
import { createFinger } from "./finger";
import { createLine } from "./network";
import { installReactNative } from "./reactNative";
import { copyOf, type Disk, emptyDisk } from "./storage";
import { until } from "./until";
import { createViews } from "./views";

const EXPORT = "dist-android"; // of the step "phone" in scripts/test.ts

export const bundlePath = (): string =>
  join(EXPORT, JSON.parse(readFileSync(join(EXPORT, "metadata.json"), "utf8")).fileMetadata.android.bundle);

export type Phone = ReturnType<typeof startPhone>;
/** `link`: opened while the app was ended. The system starts the app as it was first opened, then hands the link over. */
type Start = { config: ExpoConfig; disk?: Disk; person?: Partial<Person>; isOnline?: boolean; link?: string };

export function startPhone({ config, disk: kept = emptyDisk(), person: given, isOnline = true, link }: Start) {
  const faults: string[] = [];
  const phone = { where: "the start" }; // what the phone is doing, for the faults
  const report: Report = (kind, message) => void faults.push(`${kind} at ${phone.where}: ${message}`);

  const disk = copyOf(kept);
  const person: Person = {
    unlocks: true,
    isLeaving: false,
    document: { name: "d.pdf", content: "%PDF-1.4" },
    openBrowser() {},
    ...given,
  };
  const engine = createEngine(report);
  const line = createLine();
  const views = createViews(engine, report);
  const system = installReactNative(engine, views, report, isOnline);
  const expo = installExpo(engine, { disk, line, person, config, link });
  const finger = createFinger(views, system.emit);
  const connect = (isUp: boolean) => {
    line.setUp(isUp);
    system.setNetwork(isUp);
  };
  line.setUp(isOnline);

  engine.run(readFileSync(bundlePath(), "utf8"), "bundle");
  engine.global.RN$AppRegistry.runApplication("main", { rootTag: 1, initialProps: {}, fabric: true });

  return Object.assign(phone, finger, {
    faults,
    disk,
    person,
    line,
    connect,
    shared: expo.shared,
    appLinks: config.android?.intentFilters,
    /** Until nothing is under way that would change the screen. */
    rest: () => until("the phone at rest", () => turn().then(engine.isIdle)),
    inBackground: (is: boolean) => system.emit("appStateDidChange", { app_state: is ? "background" : "active" }),
    /** The system hands the app a link. */
    openLink(url: string) {
      system.emit("url", { url });
      expo.receiveLink(url);
    },
    /** The system ends the app, without a word. */
    kill() {
      engine.kill();
      line.hangUp();
    },
  });
}
