import { availableParallelism } from "node:os";
import { defineConfig } from "@playwright/test";

export default defineConfig({
  testDir: "e2e",
  fullyParallel: true, // each worker has a platform of its own: e2e/test.ts
  workers: Math.max(1, Math.floor(availableParallelism() / 2)), // beside each a browser and a platform
  timeout: 120_000, // for a busy machine
  expect: { timeout: 10_000 },
  retries: process.env.CI ? 1 : 0, // the summary names what passed only then: it may be a real race
  reporter: "list",
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: "fr-CD",
    timezoneId: "Africa/Kinshasa",
    trace: "on-first-retry", // each test would take a quarter longer; `--trace on` has it at once
    launchOptions: { executablePath: process.env.CHROMIUM || undefined },
  },
});
