import "@/core/locale/intl";
import { QueryClientProvider } from "@tanstack/react-query";
import { Stack } from "expo-router";
import { LocaleProvider } from "@/core/locale/LocaleProvider";
import { queryClient } from "@/offline/queryClient";
import { loadFonts } from "@/ui/loadFonts";
import { ToastHost } from "@/ui/ToastHost";

loadFonts();

/** For developers: every component in every state. A file beside this one is a page of it. */
export default function GalleryLayout() {
  return (
    <QueryClientProvider client={queryClient}>
      <LocaleProvider>
        <Stack screenOptions={{ headerShown: false, animation: "none" }} />
        <ToastHost />
      </LocaleProvider>
    </QueryClientProvider>
  );
}
