import { defineConfig } from "@playwright/test";
import { findChromium } from "./tools/find-chromium.mjs";

// Each walk starts a service of its own (e2e/world.ts), so that walks can run side by side.
export default defineConfig({
  testDir: "e2e",
  outputDir: "test-results",
  fullyParallel: true,
  workers: 4,
  // A machine that does much else can make one walk late; a real fault fails every time.
  retries: 1,
  timeout: 60_000,
  // Several services and browsers start at once; a slow machine is no fault of a page.
  expect: { timeout: 15_000 },
  reporter: "list",
  use: {
    browserName: "chromium",
    launchOptions: { executablePath: findChromium() },
    trace: "retain-on-failure",
  },
});
