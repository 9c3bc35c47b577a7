// Opens the desktop client's windows against the running service.
import { existsSync } from "node:fs";
import { resolve } from "node:path";
import { parseArgs } from "node:util";
import { findChromium } from "./find-chromium.mjs";
import { ensureBridge, ensureBuilt, ensureGenerated, ensurePackages, fail, runToEnd } from "./run.mjs";

const HELP = `npm run desktop -- [options] [ADDRESS]

  --service ADDRESS  the service's address, http://127.0.0.1:4600 unless given
  --data FOLDER      where the client keeps settings, logs and its windows' storage, data/desktop unless given
  --dev              pages from source, as the service started with --dev serves them
  --system NAME      behaves as on "macos" or "windows"
  --headless         without a screen
  --microphone FILE  a WAV file that is heard instead of a microphone, by recordings also as the system's sound
  --help             lists these options
  ADDRESS            a link to open, in the running client if there is one`;

/**
 * parseArgs is strict by default, so an unknown option throws here, before --help is looked at.
 * Only system and microphone can be undefined afterwards.
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    service: { type: "string", default: "http://127.0.0.1:4600" },
    data: { type: "string", default: "data/desktop" },
    dev: { type: "boolean", default: false },
    system: { type: "string" },
    headless: { type: "boolean", default: false },
    microphone: { type: "string" },
    help: { type: "boolean", default: false },
  },
});

if (values.help) {
  console.log(HELP);
  process.exit(0);
}

if (!URL.canParse(values.service)) fail(`"${values.service}" isn't the address of a service.`);
const chromium = findChromium();
if (!chromium)
  fail("The desktop client needs Chromium. Install it, or name an installed one in KORVEL_CHROMIUM.");
if (values.microphone && !existsSync(values.microphone)) fail(`There is no file "${values.microphone}".`);
/**
 * Only on Linux is a screen looked for, by the variables of X11 and Wayland; other systems count
 * as having one.
 */
const hasScreen = process.platform !== "linux" || process.env.DISPLAY || process.env.WAYLAND_DISPLAY;
if (!hasScreen && !values.headless) fail("There is no screen. Start with -- --headless to go without one.");

await ensurePackages();
await ensureGenerated();
await ensureBridge();
// With --dev the service serves the pages from source, so no built ones are needed.
if (!values.dev) await ensureBuilt();
// The inherited variables come first, so that the options win: without --headless, an inherited
// KORVEL_HEADLESS of 1 becomes empty. A system or microphone that wasn't given is passed as an
// empty string. Relative paths are made absolute against this process's folder, so that they mean
// the same wherever the child runs. A link stands after the script's name and so reaches it as an
// argument.
runToEnd(process.execPath, ["--import", "tsx", "host/main.ts", ...positionals], {
  env: {
    ...process.env,
    KORVEL_CHROMIUM: chromium,
    KORVEL_ENV: values.dev ? "development" : "production",
    KORVEL_HEADLESS: values.headless ? "1" : "",
    KORVEL_MICROPHONE: values.microphone ? resolve(values.microphone) : "",
    KORVEL_SERVICE_URL: values.service,
    KORVEL_SYSTEM: values.system ?? "",
    KORVEL_USER_DATA: resolve(values.data),
  },
});
