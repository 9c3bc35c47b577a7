import { availableParallelism, loadavg } from "node:os";
import { playwright } from "@vitest/browser-playwright";
import { mergeConfig } from "vitest/config";
import { findTestChromium } from "./tools/find-chromium.mjs";
import { lightModules } from "./tools/light-modules.ts";
import pages from "./vite.config.ts";

const root = import.meta.dirname;
const [load = 0] = loadavg();
/** Leaves room for others on the same machine, more where they are many. VITEST_MAX_WORKERS sets another number. */
const maxWorkers = load > 2 * availableParallelism() ? 2 : Math.max(4, availableParallelism() - 2);
/**
 * Here a test that fails now and then shows itself. The check of a submission, which nobody watches, tries it again after
 * a while: another file may have taken the browser's focus, or the machine may have been busy elsewhere.
 */
const retry = process.env.CI ? { count: 2, delay: 2_000 } : 0;

// What needs a page runs in the real browser: views, and the client's use of storage, focus and streams.
// Models of the client are named *.node.test.ts and run beside host and service.
export default mergeConfig(pages, {
  root,
  publicDir: "client/static",
  // Each file has a page of its own, which would ask for every module again.
  server: { headers: { "cache-control": "max-age=3600" } },
  // Who watches instead changes modules, and may look into them with the browser's tools.
  plugins: process.argv.includes("run") ? [lightModules()] : [],
  cacheDir: `${root}/node_modules/.cache/tests`,
  test: {
    // What is waited for comes within milliseconds; the limits are for a machine that has much else to do.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 15_000 } },
    // What passes prints nothing.
    reporters: ["minimal"],
    // What was made of a module serves every worker, and the next run.
    experimental: { fsModuleCache: true },
    projects: [
      {
        extends: true,
        test: {
          name: "node",
          include: ["{shared,host,bridge,service,tools}/**/*.test.ts", "client/**/*.node.test.ts"],
          environment: "node",
          // The host asks its service for updates. One that happens to run on this machine must not have any.
          env: { KORVEL_SERVICE_URL: "http://127.0.0.1:9" },
          retry,
          maxWorkers,
          // The files of one worker share their modules, which takes half the time of loading them for each.
          isolate: false,
          setupFiles: ["tools/patient-tests.ts"],
        },
      },
      {
        extends: true,
        test: {
          name: "browser",
          retry,
          maxWorkers,
          include: ["client/**/*.test.{ts,tsx}"],
          exclude: ["**/*.node.test.ts"],
          setupFiles: ["tools/patient-tests.ts", "client/testing/setup.ts"],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findTestChromium() } }),
            instances: [{ browser: "chromium" }],
          },
        },
      },
    ],
  },
});
