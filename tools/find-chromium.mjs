import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

const NAMES = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome", "chrome"];
const HEADLESS = "chromium-headless-shell";
const USUAL_PLACES = [
  "/Applications/Chromium.app/Contents/MacOS/Chromium",
  "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
  "C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe",
];

/** The browser of desktop windows: KORVEL_CHROMIUM, else the first one on the path. */
export function findChromium(environment = process.env) {
  if (environment.KORVEL_CHROMIUM) return environment.KORVEL_CHROMIUM;
  return onPath(NAMES, environment) ?? USUAL_PLACES.find(isExecutable);
}

/** The browser of tests: where it is there, the one without windows, which needs less of the processor. */
export function findTestChromium(environment = process.env) {
  if (environment.KORVEL_CHROMIUM) return environment.KORVEL_CHROMIUM;
  return onPath([HEADLESS], environment) ?? findChromium(environment);
}

function onPath(names, environment) {
  const folders = (environment.PATH ?? "").split(delimiter).filter(Boolean);
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(isExecutable);
}

function isExecutable(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
