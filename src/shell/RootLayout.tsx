import "@/core/locale/intl";
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { Slot } from "expo-router";
import { AuthProvider } from "@/core/auth/AuthProvider";
import { LocaleProvider } from "@/core/locale/LocaleProvider";

const queryClient = new QueryClient();

export function RootLayout() {
  return (
    <QueryClientProvider client={queryClient}>
      <LocaleProvider>
        <AuthProvider>
          <Slot />
        </AuthProvider>
      </LocaleProvider>
    </QueryClientProvider>
  );
}
