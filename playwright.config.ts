import { defineConfig } from "@playwright/test";

const PORT = Number(process.env.PORT ?? 8090);

export default defineConfig({
  testDir: "e2e",
  workers: 1, // the platform holds one state
  timeout: 30_000,
  retries: process.env.CI ? 1 : 0, // a busy machine; what passed only then is listed as flaky
  reporter: "list",
  use: {
    baseURL: `http://localhost:${PORT}`,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: "fr-CD",
    timezoneId: "Africa/Kinshasa",
    trace: "retain-on-failure",
    launchOptions: { executablePath: process.env.CHROMIUM || undefined },
  },
  webServer: { command: "npx --no-install tsx local-platform/start.ts", port: PORT, env: { PORT: String(PORT) } },
});
