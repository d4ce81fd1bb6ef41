// `npm start`: the app and the platform it works with, on one origin.
import { startPlatform } from "../local-platform/server";
import { buildApp } from "./build";
import { SIGN_INS } from "./signIns";

async function main() {
  const port = Number(process.env.PORT || 8080);
  if (!buildApp()) process.exit(1);
  const { origin } = await startPlatform(port).catch((failure) => {
    if (failure.code !== "EADDRINUSE") throw failure;
    console.error(`Port ${port} is in use. Stop what runs there, or choose another: PORT=${port + 1} npm start`);
    process.exit(1);
  });
  console.log(`\nTembra runs at ${origin}\n${SIGN_INS}\nCtrl+C ends it.`);
}

void main();
