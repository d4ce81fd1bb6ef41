import assert from "node:assert/strict";
import { after, before, test } from "node:test";
import { controlsOf, signIn } from "./client";
import { startPlatform } from "./server";

let app: Awaited<ReturnType<typeof startPlatform>>;
before(async () => {
  app = await startPlatform(0);
});
after(() => app.close());

test("a phone rings for whoever is signed in there, until their session is ended from afar", async () => {
  const controls = controlsOf(app.origin);
  const gerant = await signIn(app.origin, "gerant");
  await gerant("POST", "../../push/devices", { token: "simulated:telephone", platform: "android" });
  const isRinging = async () => {
    await controls.do("notify", { space: "pharmacie-du-lac", to: "gerant@pharmacie-du-lac", kind: "chat_message" });
    const { body } = await fetch(`${app.origin}/control/push/telephone`);
    const reader = body!.getReader();
    const heard = new TextDecoder().decode((await reader.read()).value);
    await reader.cancel();
    return heard.includes("chat_message");
  };
  assert.equal(await isRinging(), true);
  await controls.do("end-session", { person: "gerant@pharmacie-du-lac" });
  assert.equal(await isRinging(), false);
});
