import { config } from "@/core/config";
import { getInstallationId } from "@/core/installationId";
import type { PushListeners, PushNotice } from "./push";

/** A browser gets no notifications of the platform. The local platform plays the push service: it sends them here. */
export const push = {
  getToken: async (): Promise<string | null> => null,
  setChannels: async (): Promise<void> => {},
  follow({ onReceived, onTapped }: PushListeners): () => void {
    let source: EventSource | undefined;
    let isOver = false;
    const tell = (listener: (notice: PushNotice) => void) => (event: MessageEvent<string>) =>
      listener(JSON.parse(event.data));
    void getInstallationId().then((id) => {
      if (isOver) return;
      source = new EventSource(new URL(`/control/push/${id}`, config.apiUrl));
      source.addEventListener("received", tell(onReceived));
      source.addEventListener("tapped", tell(onTapped));
    });
    return () => {
      isOver = true;
      source?.close();
    };
  },
  launchTap: async (): Promise<PushNotice | null> => null,
};
