// `node scripts/run.js start`: runs a script of this folder, on a fresh clone too.
// Nothing newer than Node 8 knows stands above the check, or an old one would answer with a syntax error.
const needed = require("../package.json").engines.node.replace(">=", "");
const isOlder = (a, b) => a[0] - b[0] || a[1] - b[1] || a[2] - b[2];
if (isOlder(process.versions.node.split("."), needed.split(".")) < 0) {
  console.error(`Tembra needs Node ${needed} or newer; this is ${process.versions.node}.`);
  process.exit(1);
}

const { spawnSync } = require("node:child_process");
const { existsSync, statSync } = require("node:fs");
const { join } = require("node:path");

const root = join(__dirname, "..");
const changedAt = (file) => (existsSync(join(root, file)) ? statSync(join(root, file)).mtimeMs : 0);
const run = (command, options) =>
  spawnSync(command[0], command.slice(1), { cwd: root, stdio: "inherit", ...options }).status;

if (changedAt("node_modules/.package-lock.json") < changedAt("package-lock.json")) {
  console.log("Installing the packages…");
  if (run(["npm", "install", "--no-audit", "--no-fund"], { shell: process.platform === "win32" }) !== 0)
    process.exit(1);
}
const [name, ...args] = process.argv.slice(2);
process.exitCode = run([process.execPath, "--import", "tsx", join("scripts", `${name}.ts`), ...args]) ?? 1;
