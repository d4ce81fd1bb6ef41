/*
 * Feeds notification payloads to staleAfter and compares the query keys it returns, order
 * included.
 */
import { staleAfter } from "./refreshFromPush";

const BADGES = ["erp", "kivu", "badges"];
const CHANNELS = ["erp", "kivu", "discussions", "channels"];

// A channelId of "5" loses the thread key but keeps the other two. A chat message without a
// subdomain makes nothing stale.
test.each([
  [
    { kind: "chat_message", subdomain: "kivu", channelId: 5 },
    [BADGES, CHANNELS, ["erp", "kivu", "discussions", "thread", 5]],
  ],
  [{ kind: "chat_message", subdomain: "kivu", channelId: "5" }, [BADGES, CHANNELS]],
  [{ kind: "activity_assigned", subdomain: "kivu" }, [BADGES, ["erp", "kivu", "accueil"]]],
  [{ kind: "incident_reply", subdomain: "kivu" }, [["incidents"]]],
  [{ kind: "team_incident_reply" }, [["admin"]]],
  [{ kind: "space_ready", subdomain: "kivu" }, []],
  [{ kind: "chat_message" }, []],
])("%j makes stale what it changed", (data, keys) => {
  expect(staleAfter(data)).toEqual(keys);
});
