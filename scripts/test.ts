// `npm test` runs the steps below, `npm test unit lint` only those named, `npm test all` also what ships in the Android app.
import { spawn } from "node:child_process";
import { readdirSync } from "node:fs";
import { join } from "node:path";

type Counts = { passed: number; failed: number; flaky?: string[] }; // flaky: passed only when run again
type Step = {
  commands: string[][];
  /** Reads the runner's own summary. A step without one counts as a single check. */
  count?: (output: string) => Counts | undefined;
};

const testsIn = (...folders: string[]) =>
  folders.flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: "utf8" })
      .filter((file) => file.endsWith(".test.ts"))
      .map((file) => join(folder, file)),
  );
const nodeTests = (...folders: string[]) => ["tsx", "--test", "--test-reporter=spec", ...testsIn(...folders)];
const nodeSummary = summary("^ℹ pass (\\d+)", "^ℹ fail (\\d+)");

const STEPS: Record<string, Step> = {
  types: {
    commands: [
      ["expo", "customize", "tsconfig.json"], // writes the types of the routes
      ["tsc", "--noEmit"],
    ],
  },
  lint: {
    commands: [
      ["biome", "ci"],
      ["tsx", "scripts/declarationOrder.ts"],
    ],
  },
  // The cache keeps what was read for seven days, by timers that would keep Jest waiting.
  unit: { commands: [["jest", "--forceExit"]], count: summary("Tests:.* (\\d+) passed", "Tests:.* (\\d+) failed") },
  platform: { commands: [nodeTests("local-platform", "scripts")], count: nodeSummary },
  e2e: { commands: [["tsx", "scripts/e2e.ts"]], count: browserSummary },
};

/** Only with `npm test all`: what ships in the Android app. */
const ANDROID: Record<string, Step> = {
  android: { commands: [["expo", "prebuild", "--platform", "android", "--no-install", "--clean"]] },
  // The app's code as Android's build compiles it; the tests run it, and compile it too.
  phone: {
    commands: [
      ["expo", "export", "--platform", "android", "--no-bytecode", "--no-minify", "--output-dir", "dist-android"],
      nodeTests("phone"),
    ],
    count: nodeSummary,
  },
};

function summary(passed: string, failed: string) {
  const last = (pattern: string, output: string) => [...output.matchAll(new RegExp(pattern, "gm"))].at(-1)?.[1];
  return (output: string): Counts | undefined => {
    const [good, bad] = [last(passed, output), last(failed, output)];
    return good === undefined && bad === undefined
      ? undefined
      : { passed: Number(good ?? 0), failed: Number(bad ?? 0) };
  };
}

/** Playwright names a test that passed at its second try apart from those that passed. */
function browserSummary(output: string): Counts | undefined {
  const counts = summary("^\\s+(\\d+) passed", "^\\s+(\\d+) failed")(output);
  const [, names = ""] = output.match(/^ {2}\d+ flaky\n((?: {4}.+\n)*)/m) ?? [];
  const flaky = names.split("\n").flatMap((line) => line.match(/e2e\/.+[^\s─]/)?.[0] ?? []);
  return counts && { ...counts, passed: counts.passed + flaky.length, flaky };
}

function run(command: string[]) {
  return new Promise<{ isGood: boolean; output: string }>((done) => {
    const child = spawn("npx", ["--no-install", ...command], {
      env: { ...process.env, CI: "1", FORCE_COLOR: "0", NO_COLOR: "1" },
    });
    let output = "";
    for (const stream of [child.stdout, child.stderr])
      stream.setEncoding("utf8").on("data", (text) => {
        output += text;
        process.stdout.write(text);
      });
    child.stdin.end();
    child.on("close", (code) => done({ isGood: code === 0, output }));
  });
}

async function check(name: string, { commands, count }: Step): Promise<Counts> {
  const startedAt = Date.now();
  console.log(`\n▶ ${name}`);
  let output = "",
    isGood = true;
  for (const command of commands) {
    if (!isGood) break;
    const result = await run(command);
    output += result.output;
    isGood = result.isGood;
  }
  const counts = (count ? count(output) : { passed: Number(isGood), failed: 0 }) ?? { passed: 0, failed: 1 };
  if (!isGood) counts.failed ||= 1; // a runner that broke off counts no failure itself
  const took = `${((Date.now() - startedAt) / 1000).toFixed(1)} s`;
  const { passed, failed, flaky = [] } = counts;
  if (failed) failures.push(`\n✗ ${name}, which ended with:\n${output.trimEnd().split("\n").slice(-100).join("\n")}`);
  summaryLines.push(
    `${failed ? "✗" : "✓"} ${name.padEnd(10)}${took.padStart(8)}   ${passed} passed, ${failed} failed`,
    ...flaky.map((test) => `    only at the second try: ${test}`),
  );
  return counts;
}
const summaryLines: string[] = [];
const failures: string[] = []; // every runner ends with what failed: said again last, where a cut log still has it

async function main() {
  const named = process.argv.slice(2).filter((name) => name !== "all");
  const all = { ...STEPS, ...ANDROID };
  const unknown = named.filter((name) => !all[name]);
  if (unknown.length) {
    console.error(`Unknown: ${unknown.join(", ")}. The steps: ${Object.keys(all).join(", ")}.`);
    process.exit(1);
  }
  const steps = named.length || process.argv.includes("all") ? all : STEPS;
  const wanted = Object.entries(steps).filter(([name]) => !named.length || named.includes(name));
  const results: Counts[] = [];
  for (const [name, step] of wanted) results.push(await check(name, step)); // one after the other: each uses all cores
  console.log([...failures, "", ...summaryLines].join("\n"));
  const sum = (key: "passed" | "failed") => results.reduce((total, counts) => total + counts[key], 0);
  console.log(`${sum("passed")} passed, ${sum("failed")} failed`);
  process.exitCode = sum("failed") ? 1 : 0;
}

void main();
