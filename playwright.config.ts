import { availableParallelism } from "node:os";
import { defineConfig } from "@playwright/test";
import { findTestChromium } from "./tools/find-chromium.mjs";

// Each walk starts a service of its own (e2e/world.ts), so that walks can run side by side.
export default defineConfig({
  testDir: "e2e",
  globalSetup: "./e2e/build-first.ts",
  outputDir: "test-results",
  fullyParallel: true,
  // A browser and a service keep two cores busy.
  workers: Math.min(4, Math.ceil(availableParallelism() / 2)),
  // A walk that failed is repeated to record its trace, and still counts as failed, but for the check of a submission.
  retries: process.env.CI ? 2 : 1,
  failOnFlakyTests: !process.env.CI,
  // Several services and browsers start at once; a slow machine is no fault of a page.
  timeout: 240_000,
  expect: { timeout: 40_000 },
  reporter: "dot",
  use: {
    browserName: "chromium",
    launchOptions: { executablePath: findTestChromium() },
    trace: "on-first-retry",
  },
});
