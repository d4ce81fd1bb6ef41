// `npm run gallery`: the pieces that screens are made of, each in all its states, in place of the app.
// EXPO_PUBLIC_FONT_SCALE=1.6 shows them as on a phone with large texts.
import { spawnSync } from "node:child_process";

const env = {
  ...process.env,
  TEMBRA_ROUTES: "src/ui/gallery/groups",
  EXPO_NO_TYPESCRIPT_SETUP: "1", // or the app's own routes would lose their types
};
const command = ["--no-install", "expo", "start", "--web", "--port", process.env.PORT || "8081"];
process.exitCode = spawnSync("npx", command, { stdio: "inherit", env }).status ?? 1;
