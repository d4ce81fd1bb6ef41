import { Image } from "expo-image";
import { onSignOut } from "@/core/auth/auth";
import { clearDownloads } from "@/core/device/downloads";

// Employees share phones: the files and pictures that one has seen go with the session, in a run that opened none too.
onSignOut("after", clearDownloads);
onSignOut("after", async () => {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
});
