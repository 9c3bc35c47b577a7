import { playwright } from "@vitest/browser-playwright";
import { mergeConfig } from "vitest/config";
import { findChromium } from "./tools/find-chromium.mjs";
import pages from "./vite.config.ts";

const root = import.meta.dirname;

// What needs a page runs in the real browser: views, and the client's use of storage, focus and streams.
// Models of the client are named *.node.test.ts and run beside host and service.
export default mergeConfig(pages, {
  root,
  publicDir: "client/static",
  cacheDir: `${root}/node_modules/.cache/tests`,
  test: {
    // What is waited for comes within milliseconds; the limits are for a machine that has much else to do.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 15_000 } },
    projects: [
      {
        extends: true,
        test: {
          name: "node",
          include: ["{shared,host,bridge,service,tools}/**/*.test.ts", "client/**/*.node.test.ts"],
          environment: "node",
          setupFiles: ["tools/patient-tests.ts"],
        },
      },
      {
        extends: true,
        test: {
          name: "browser",
          // Many files share one browser, whose focus can be taken for a moment. A real fault fails every time.
          retry: 2,
          include: ["client/**/*.test.{ts,tsx}"],
          exclude: ["**/*.node.test.ts"],
          setupFiles: ["tools/patient-tests.ts", "client/testing/setup.ts"],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findChromium() } }),
            instances: [{ browser: "chromium" }],
          },
        },
      },
    ],
  },
});
