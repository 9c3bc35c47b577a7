import { readFileSync } from "node:fs";
import { join, resolve } from "node:path";
import { registerFileSchemePrivileges } from "@/host/file-scheme/file-scheme";
import { env } from "@/shared/env/host-env";
import { startChromiumPlatform } from "./platform/chromium/chromium-platform";
import { followProcess } from "./platform/chromium/follow-process";
import { createHost, type Host } from "./startup/create-host";
import { startApp } from "./startup/start-app";

const root = resolve(import.meta.dirname, "..");
const settings = process.env;
let host: Host | undefined;

const platform = await startChromiumPlatform({
  program: settings.KORVEL_CHROMIUM ?? "chromium",
  headless: settings.KORVEL_HEADLESS === "1",
  isPackaged: env.PROD,
  userData: resolve(settings.KORVEL_USER_DATA ?? "data/desktop"),
  applicationFolder: root,
  serviceUrl: env.KORVEL_SERVER_BASE_URL,
  pages: env.PROD ? { folder: join(root, "dist/pages") } : { service: env.KORVEL_SERVER_BASE_URL },
  bridgeScript: readFileSync(join(root, "dist/bridge/bridge.js"), "utf8"),
  pretendedSystem: settings.KORVEL_SYSTEM,
  beforeEnd: async () => host?.logger.close(),
  exit,
});
registerFileSchemePrivileges(platform);
host = createHost(platform);
followProcess(platform);
await platform.application.whenReady();
try {
  if (await startApp(host)) console.log("Korvel is open. Press Ctrl+C to quit.");
  else {
    console.log("Korvel is open already.");
    exit();
  }
} catch (error) {
  // A quit in the middle of the start makes the rest of it fail.
  if (!platform.application.isEnding()) {
    host.logger.log.error("App failed to start", error);
    await host.logger.close();
    exit(error);
  }
}

/** A client that can't go on says why. */
function exit(failure?: unknown): never {
  if (failure === undefined) process.exit(0);
  console.error(`Korvel can't open. ${failure instanceof Error ? failure.message : String(failure)}`);
  process.exit(1);
}
