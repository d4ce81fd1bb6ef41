// `npm run dev`: as `npm start`, but app and platform follow each change of their sources.
import { spawn } from "node:child_process";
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

console.log(`The platform: ${platform}   The app: http://localhost:8081\n${SIGN_INS}`);
const children = [
  ["tsx", "watch", "--clear-screen=false", "local-platform/start.ts"],
  ["expo", "start", "--web", "--port", "8081"],
].map((command) => spawn("npx", ["--no-install", ...command], { stdio: "inherit", env }));

for (const child of children)
  child.on("exit", (code) => {
    for (const other of children) other.kill();
    process.exitCode = code ?? 0;
  });
