// `npm run dev`: as `npm start`, but app and platform follow each change of their sources.
import { spawn } from "node:child_process";
import { createServer } from "node:net";
import { SIGN_INS } from "./signIns";

const port = Number(process.env.PORT || 8080);
const platform = `http://localhost:${port}`;
const env = {
  ...process.env,
  PORT: String(port),
  TEMBRA_API_URL: `${platform}/api`,
  TEMBRA_OIDC_ISSUER: `${platform}/oidc`,
  TEMBRA_WEB_URL: `${platform}/site`,
};

function run(): void {
  console.log(`The platform: ${platform}   The app: http://localhost:8081\n${SIGN_INS}`);
  // Not by npx, which would leave them running when it is killed.
  const children = [
    ["tsx/cli", "watch", "--clear-screen=false", "local-platform/start.ts"],
    ["expo/bin/cli", "start", "--web", "--port", "8081"],
  ].map(([program, ...args]) =>
    spawn(process.execPath, [require.resolve(program!), ...args], { stdio: "inherit", env }),
  );

  for (const child of children)
    child.on("exit", (code) => {
      for (const other of children) other.kill();
      process.exitCode ??= code ?? 0;
    });
}

// The app would work with the platform of a running `npm start`.
const probe = createServer().listen(port, "localhost", () => probe.close(run));
probe.on("error", () => {
  console.error(`Port ${port} is in use. Stop what runs there, or choose another: PORT=${port + 1} npm run dev`);
  process.exitCode = 1;
});
