import { spawn, spawnSync } from "node:child_process";
import { existsSync, lstatSync, readdirSync, statSync, utimesSync } from "node:fs";
import { join, relative } from "node:path";
import { fileURLToPath } from "node:url";
import { installPackages } from "./install-packages.mjs";
import { measureProcessorTime } from "./processor-time.mjs";
import { takeTurns } from "./take-turns.mjs";

const PARENT_INTERVAL_MS = 500;
/** Whoever lost its parent belongs to the system's first process, perhaps before this line. */
const FIRST_PROCESS = 1;
const parent = process.ppid;

export const root = fileURLToPath(new URL("..", import.meta.url));
export const serviceFile = join(root, "dist/service/main.js");
const pagesFile = join(root, "dist/pages/index.html");
const bridgeFile = join(root, "dist/bridge/bridge.js");

/** Ends the command with one plain sentence instead of a stack trace. */
export function fail(message) {
  console.error(`\n${message}`);
  process.exit(1);
}

/** Runs one step to its end and tells whether it went well. */
export function attempt(title, command, args, options = {}) {
  const started = Date.now();
  const processorTime = measureProcessorTime();
  const result = spawnSync(command, args, { cwd: root, stdio: "inherit", ...options });
  const worked = processorTime();
  if (result.status !== 0) return false;
  const clock = `${((Date.now() - started) / 1000).toFixed(1)} s`;
  console.log(`✓ ${title} (${clock}${worked === undefined ? "" : `, processor ${worked.toFixed(1)} s`})`);
  return true;
}

/** Runs one step to its end and ends the whole command when it fails. */
export function step(title, command, args, options) {
  if (!attempt(title, command, args, options)) fail(`${title} failed.`);
}

export function nodeStep(title, args, options) {
  step(title, process.execPath, args, options);
}

/** Installs the packages of the lock file when they are missing or older than it. */
export async function ensurePackages() {
  const installed = modified(join(root, "node_modules/.package-lock.json"));
  if (installed >= modified(join(root, "package-lock.json"))) return;
  // Installing through a link would empty the folder of another working copy.
  if (installed > 0 && lstatSync(join(root, "node_modules")).isSymbolicLink()) return;
  if (!(await installPackages(root))) fail("The packages couldn't be installed.");
}

/** Writes the contract's document and types when a contract file is newer than they are. */
export function ensureGenerated() {
  const target = modified(join(root, "api/generated/types.ts"));
  if (target >= newest("api", [".yaml"]) && target >= modified(join(root, "tools/generate.mjs"))) return;
  nodeStep("Service contract", ["tools/generate.mjs"]);
}

/** Dates the result by the build's beginning: a source that changed meanwhile may not be in it, and counts as newer. */
function buildStep(title, file, args) {
  const started = new Date();
  nodeStep(title, args);
  utimesSync(file, started, started);
}

/** Builds the pages when any of their sources is newer than the last build. */
export function ensureBuilt() {
  if (arePagesBuilt()) return;
  takeTurns(join(root, "dist/building"), () => {
    if (arePagesBuilt()) return;
    buildStep("Pages", pagesFile, ["node_modules/vite/bin/vite.js", "build", "--logLevel", "warn"]);
  });
}

function arePagesBuilt() {
  const built = modified(pagesFile);
  const sources = ["client", "shared", "api"].map((folder) => newest(folder));
  const settings = modified(join(root, "vite.config.ts"));
  return built > Math.max(...sources, settings, modified(join(root, "package-lock.json")));
}

/** Builds the script of the desktop client's windows when any of its sources is newer than the last build. */
export function ensureBridge() {
  const built = modified(bridgeFile);
  if (built > Math.max(newest("bridge"), newest("shared"))) return;
  buildStep("Bridge script", bridgeFile, ["tools/build-bridge.mjs"]);
}

/** Joins the service into one file when any of its sources is newer than that, and tells where it is. */
export function ensureService() {
  if (isServiceBuilt()) return serviceFile;
  takeTurns(join(root, "dist/building-service"), () => {
    if (!isServiceBuilt()) buildStep("Service", serviceFile, ["tools/build-service.mjs"]);
  });
  return serviceFile;
}

function isServiceBuilt() {
  // The checks of requests are written from the contract.
  const sources = ["service", "shared", "api"].map((folder) => newest(folder));
  return modified(serviceFile) > Math.max(...sources, modified(join(root, "package-lock.json")));
}

/** Runs a program that stays, hands it Ctrl+C and the end of the terminal, and ends with its exit code. */
export function runToEnd(command, args, options = {}) {
  const child = spawn(command, args, { cwd: root, stdio: "inherit", ...options });
  let isMeant = false;
  const end = (signal) => {
    isMeant = true;
    child.kill(signal);
  };
  for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"]) process.on(signal, () => end(signal));
  // A program that somebody else killed has failed.
  child.on("exit", (code) => process.exit(code ?? (isMeant ? 0 : 1)));
  if (process.env.npm_lifecycle_event) whenParentEnds(() => end("SIGTERM"));
}

/** npm that is told to end doesn't tell what it runs. */
function whenParentEnds(run) {
  const timer = setInterval(() => {
    if (process.ppid === parent && parent !== FIRST_PROCESS) return;
    clearInterval(timer);
    run();
  }, PARENT_INTERVAL_MS);
}

function modified(path) {
  return existsSync(path) ? statSync(path).mtimeMs : 0;
}

function newest(folder, endings) {
  let latest = 0;
  for (const entry of readdirSync(join(root, folder), { withFileTypes: true, recursive: true })) {
    const path = join(entry.parentPath, entry.name);
    if (!entry.isFile() || relative(root, path).includes("generated")) continue;
    if (endings && !endings.some((ending) => path.endsWith(ending))) continue;
    latest = Math.max(latest, modified(path));
  }
  return latest;
}
