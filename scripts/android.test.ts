import assert from "node:assert/strict";
import { spawnSync } from "node:child_process";
import { chmodSync, existsSync, mkdirSync, mkdtempSync, readFileSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { test } from "node:test";

const ADDRESSES = {
  TEMBRA_API_URL: "https://api.tembra.example/v1",
  TEMBRA_OIDC_ISSUER: "https://id.tembra.example",
  TEMBRA_RETURN_ORIGIN: "https://tembra.example",
};
const KEY = { TEMBRA_KEYSTORE: "key.jks", TEMBRA_KEYSTORE_PASSWORD: "s3cret", TEMBRA_KEY_ALIAS: "tembra" };
const SIGNING = "ORG_GRADLE_PROJECT_android.injected.signing.";

/** Runs the script in an empty folder, where stand-ins for `npx` and `java` note what Gradle is given. */
function build(settings: Record<string, string>) {
  const folder = mkdtempSync(join(tmpdir(), "tembra-android-"));
  const bin = join(folder, "bin");
  const command = (name: string, code: string) => {
    writeFileSync(join(bin, name), `#!${process.execPath}\nconst fs = require("node:fs");\n${code}`);
    chmodSync(join(bin, name), 0o755);
  };
  mkdirSync(bin);
  command("npx", `fs.mkdirSync("android")`);
  command("java", `fs.writeFileSync("../gradle", JSON.stringify({ args: process.argv.slice(2), env: process.env }))`);
  writeFileSync(join(folder, "key.jks"), "");
  const { status, stdout, stderr } = spawnSync(
    process.execPath,
    ["--import", require.resolve("tsx"), join(__dirname, "android.ts")],
    { cwd: folder, encoding: "utf8", env: { NODE_ENV: "test", PATH: bin, ANDROID_HOME: folder, ...settings } },
  );
  const note = join(folder, "gradle");
  const gradle = existsSync(note) ? JSON.parse(readFileSync(note, "utf8")) : undefined;
  return { folder, status, said: stdout + stderr, gradle };
}

for (const [what, settings, named] of [
  ["no address at all", {}, /TEMBRA_API_URL, TEMBRA_OIDC_ISSUER, TEMBRA_RETURN_ORIGIN/],
  ["plain http", { ...ADDRESSES, TEMBRA_API_URL: "http://tembra.example" }, /: TEMBRA_API_URL must/],
  ["a page as origin", { ...ADDRESSES, TEMBRA_RETURN_ORIGIN: "https://tembra.example/app" }, /: TEMBRA_RETURN_ORIGIN/],
  ["an origin with a query", { ...ADDRESSES, TEMBRA_RETURN_ORIGIN: "https://tembra.example?app" }, /: TEMBRA_RETURN_O/],
  ["half a key", { ...ADDRESSES, TEMBRA_KEYSTORE: "key.jks" }, /TEMBRA_KEYSTORE_PASSWORD, TEMBRA_KEY_ALIAS/],
  ["a key that isn't there", { ...ADDRESSES, ...KEY, TEMBRA_KEYSTORE: "lost.jks" }, /TEMBRA_KEYSTORE/],
  ["a folder as key", { ...ADDRESSES, ...KEY, TEMBRA_KEYSTORE: "bin" }, /TEMBRA_KEYSTORE names no file/],
  ["no push credentials", { ...ADDRESSES, TEMBRA_PUSH_CREDENTIALS: "lost.json" }, /TEMBRA_PUSH_CREDENTIALS names no/],
  ["a version like 1.2", { ...ADDRESSES, TEMBRA_VERSION_CODE: "1.2" }, /TEMBRA_VERSION_CODE/],
  ["the day as version", { ...ADDRESSES, TEMBRA_VERSION_CODE: "2612260001" }, /TEMBRA_VERSION_CODE/],
] as const)
  test(`nothing is built that would be of no use: ${what}`, () => {
    const { status, said, gradle } = build(settings);
    assert.deepEqual([status, gradle], [1, undefined]);
    assert.match(said, named);
  });

test("a release is signed with its own key, whose passwords stand in no command line and no output", () => {
  const { folder, status, said, gradle } = build({ ...ADDRESSES, ...KEY });
  assert.equal(status, 0);
  assert.deepEqual(gradle.args.slice(2), ["assembleRelease", "-PreactNativeArchitectures=armeabi-v7a,arm64-v8a"]);
  const given = ["store.file", "store.password", "key.alias", "key.password"].map((name) => gradle.env[SIGNING + name]);
  assert.deepEqual(given, [join(folder, "key.jks"), "s3cret", "tembra", "s3cret"]);
  assert.doesNotMatch(said + gradle.args, /s3cret|everybody has/);
});

test("without a key of its own the app is built, and called what it is", () => {
  const { status, said, gradle } = build(ADDRESSES);
  assert.equal(status, 0);
  assert.match(said, /a key that everybody has/);
  assert.deepEqual(
    Object.keys(gradle.env).filter((name) => name.startsWith(SIGNING)),
    [],
  );
});

test("an address may end in a slash, an origin in nothing else", () => {
  const configFor = (settings: object) => {
    Object.assign(process.env, settings);
    delete require.cache[require.resolve("../app.config")];
    return require("../app.config").default;
  };
  const { extra } = configFor({ ...ADDRESSES, TEMBRA_API_URL: "https://api.tembra.example/v1/" });
  assert.equal(extra.apiUrl, ADDRESSES.TEMBRA_API_URL);
  for (const setting of [
    { TEMBRA_RETURN_ORIGIN: "https://tembra.example/app" },
    { TEMBRA_RETURN_ORIGIN: "tembra.example" },
    { TEMBRA_API_URL: "api.tembra.example" },
  ])
    assert.throws(() => configFor({ ...ADDRESSES, ...setting }), new RegExp(Object.keys(setting)[0]!));
});
