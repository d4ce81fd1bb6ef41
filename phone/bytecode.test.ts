import { execFileSync } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { test } from "node:test";
import { bundlePath } from "./phone";

const SYSTEMS: Partial<Record<NodeJS.Platform, string>> = { darwin: "osx-bin", win32: "win64-bin" };

test("the app's code compiles to the bytecode that ships", () => {
  const compiler = join(
    dirname(require.resolve("hermes-compiler")),
    "hermesc",
    SYSTEMS[process.platform] ?? "linux64-bin",
    "hermesc",
  );
  const folder = mkdtempSync(join(tmpdir(), "bytecode-"));
  execFileSync(compiler, ["-O", "-w", "-emit-binary", "-out", join(folder, "bundle.hbc"), bundlePath()]);
  rmSync(folder, { recursive: true });
});
