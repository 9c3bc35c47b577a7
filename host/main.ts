/*
 * Starts the client as soon as it is loaded: it brings up the Chromium platform, builds the host
 * on it, waits until the application is ready and then starts the app. A quit can arrive during
 * any of these awaits, so `isEnding` is shared between the platform's `beforeEnd` and the code
 * below, which then neither prints nor exits by itself. Failures before that end in `exit`, after
 * the log has been closed.
 */
import { readFileSync } from "node:fs";
import { join, resolve } from "node:path";
import { registerFileSchemePrivileges } from "@/host/file-scheme/file-scheme";
import { env, setEnvOverride } from "@/shared/env/host-env";
import { startChromiumPlatform } from "./platform/chromium/chromium-platform";
import { followProcess } from "./platform/chromium/follow-process";
import { createHost, type Host } from "./startup/create-host";
import { startApp } from "./startup/start-app";

const root = resolve(import.meta.dirname, "..");
const settings = process.env;
/**
 * Stays undefined until `createHost` returns, so both `beforeEnd` and the catch block must cope
 * with a start that fails or ends before there is a logger.
 */
let host: Host | undefined;
let isEnding = false;

try {
  const platform = await startChromiumPlatform({
    program: settings.KORVEL_CHROMIUM ?? "chromium",
    headless: settings.KORVEL_HEADLESS === "1",
    microphoneFile: settings.KORVEL_MICROPHONE || undefined,
    isPackaged: env.PROD,
    userData: resolve(settings.KORVEL_USER_DATA ?? "data/desktop"),
    applicationFolder: root,
    serviceUrl: env.KORVEL_SERVER_BASE_URL,
    pages: env.PROD ? { folder: join(root, "dist/pages") } : { service: env.KORVEL_SERVER_BASE_URL },
    bridgeScript: readFileSync(join(root, "dist/bridge/bridge.js"), "utf8"),
    pretendedSystem: settings.KORVEL_SYSTEM,
    installVersion: (version) => setEnvOverride("VERSION", version),
    beforeEnd: async () => {
      isEnding = true;
      await host?.logger.close();
    },
    exit,
  });
  registerFileSchemePrivileges(platform);
  host = createHost(platform);
  followProcess(platform);
  await platform.application.whenReady();
  const isRunning = await startApp(host);
  if (!isEnding) console.log(isRunning ? "Korvel is open. Press Ctrl+C to quit." : "Korvel is open already.");
  if (!isRunning) exit();
} catch (error) {
  // What a quit interrupts fails too, and the quit goes on by itself.
  if (!isEnding) {
    host?.logger.log.error("App failed to start", error);
    await host?.logger.close();
    exit(error);
  }
}

/** A client that can't go on says why. */
function exit(failure?: unknown): never {
  // Only undefined counts as a normal end with code 0; any other value, even null, is printed and
  // gives code 1.
  if (failure === undefined) process.exit(0);
  console.error(`\nKorvel can't open. ${failure instanceof Error ? failure.message : String(failure)}`);
  process.exit(1);
}
