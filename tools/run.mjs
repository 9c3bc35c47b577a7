import { spawn } from "node:child_process";
import { existsSync, lstatSync, readdirSync, renameSync, rmSync, statSync, utimesSync } from "node:fs";
import { constants } from "node:os";
import { join, relative } from "node:path";
import { text } from "node:stream/consumers";
import { fileURLToPath } from "node:url";
import { installPackages } from "./install-packages.mjs";
import { measureProcessorTime } from "./processor-time.mjs";
import { takeTurns } from "./take-turns.mjs";

const PARENT_INTERVAL_MS = 500;
const parent = process.ppid;
const isWindows = process.platform === "win32";

export const root = fileURLToPath(new URL("..", import.meta.url));
export const serviceFile = join(root, "dist/service/main.js");
const pagesFolder = join(root, "dist/pages");
const bridgeFile = join(root, "dist/bridge/bridge.js");
/** The one package that is compiled here where its makers' site isn't reached. */
const databaseFile = join(root, "node_modules/better-sqlite3/build/Release/better_sqlite3.node");

/** What ends with this command, however it ends. */
const steps = new Set();
process.on("exit", () => {
  for (const child of steps) child.kill();
});

/** Ends the command with one plain sentence instead of a stack trace. */
export function fail(message) {
  console.error(`\n${message}`);
  process.exit(1);
}

/**
 * Runs one step to its end and tells whether it went well. What a step prints that runs `beside` others comes in one
 * piece, when it has ended.
 */
export async function attempt(title, command, args, { beside = false, ...options } = {}) {
  const started = Date.now();
  const child = spawn(command, args, {
    cwd: root,
    stdio: beside ? ["ignore", "pipe", "pipe"] : "inherit",
    ...options,
  });
  const forget = whenToldToEnd((signal) => process.exit(128 + constants.signals[signal]));
  steps.add(child);
  const processorTime = measureProcessorTime(child.pid);
  const output = beside && Promise.all([text(child.stdout), text(child.stderr)]);
  const isDone = await new Promise((resolve) => {
    child.once("error", () => resolve(false));
    child.once("close", (code) => resolve(code === 0));
  });
  const worked = processorTime();
  steps.delete(child);
  forget();
  if (output) process.stdout.write((await output).join(""));
  if (!isDone) return false;
  const clock = `${((Date.now() - started) / 1000).toFixed(1)} s`;
  console.log(`✓ ${title} (${clock}${worked === undefined ? "" : `, processor ${worked.toFixed(1)} s`})`);
  return true;
}

/** Runs one step to its end and ends the whole command when it fails. */
export async function step(title, command, args, options) {
  if (!(await attempt(title, command, args, options))) fail(`${title} failed.`);
}

export function nodeStep(title, args, options) {
  return step(title, process.execPath, args, options);
}

/** Installs the packages of the lock file when they are missing or older than it, but compiles none. */
export async function ensurePackages() {
  const installed = modified(join(root, "node_modules/.package-lock.json"));
  if (installed >= modified(join(root, "package-lock.json"))) return;
  // Installing through a link would empty the folder of another working copy.
  if (installed > 0 && lstatSync(join(root, "node_modules")).isSymbolicLink()) return;
  if (!(await installPackages(root))) fail("The packages couldn't be installed.");
}

/** Compiles what the service needs of its packages, which takes a minute that other steps can use. */
export async function ensureDatabase() {
  if (existsSync(databaseFile)) return;
  await takeTurns(join(root, "node_modules/.compiling"), async () => {
    if (existsSync(databaseFile)) return;
    console.log("Preparing the database, which can take a minute or two …");
    await step("Database", isWindows ? "npm.cmd" : "npm", ["rebuild"], { beside: true, shell: isWindows });
  });
}

/** Writes the contract's document and types when a contract file is newer than they are. */
export async function ensureGenerated() {
  const target = modified(join(root, "api/generated/types.ts"));
  if (target >= newest("api", [".yaml"]) && target >= modified(join(root, "tools/generate.mjs"))) return;
  await nodeStep("Service contract", ["tools/generate.mjs"]);
}

/** Dates the result by the build's beginning: a source that changed meanwhile may not be in it, and counts as newer. */
async function buildStep(title, file, args, options) {
  const started = new Date();
  await nodeStep(title, args, options);
  utimesSync(file, started, started);
}

/** Builds the pages when any of their sources is newer than the last build. */
export async function ensureBuilt(options) {
  if (arePagesBuilt()) return;
  await takeTurns(join(root, "dist/building"), async () => {
    if (arePagesBuilt()) return;
    // Put in place when they are whole: half of them, after a build that was interrupted, would count as the newest.
    const written = `${pagesFolder}.new`;
    await buildStep(
      "Pages",
      join(written, "index.html"),
      ["node_modules/vite/bin/vite.js", "build", "--logLevel", "warn", "--outDir", written],
      options,
    );
    rmSync(pagesFolder, { recursive: true, force: true });
    renameSync(written, pagesFolder);
  });
}

function arePagesBuilt() {
  const built = modified(join(pagesFolder, "index.html"));
  const sources = ["client", "shared", "api"].map((folder) => newest(folder));
  const settings = Math.max(modified(join(root, "vite.config.ts")), newest("tools", [".ts"]));
  return built > Math.max(...sources, settings, modified(join(root, "package-lock.json")));
}

/** Builds the script of the desktop client's windows when any of its sources is newer than the last build. */
export async function ensureBridge() {
  const built = modified(bridgeFile);
  if (built > Math.max(newest("bridge"), newest("shared"))) return;
  await buildStep("Bridge script", bridgeFile, ["tools/build-bridge.mjs"]);
}

/** Joins the service into one file when any of its sources is newer than that. */
export async function ensureService(options) {
  if (isServiceBuilt()) return;
  await takeTurns(join(root, "dist/building-service"), async () => {
    if (!isServiceBuilt()) await buildStep("Service", serviceFile, ["tools/build-service.mjs"], options);
  });
}

function isServiceBuilt() {
  // The checks of requests are written from the contract.
  const sources = ["service", "shared", "api"].map((folder) => newest(folder));
  const settings = modified(join(root, "tools/build-service.mjs"));
  return modified(serviceFile) > Math.max(...sources, settings, modified(join(root, "package-lock.json")));
}

/** Runs a program that stays, hands it Ctrl+C and the end of the terminal, and ends with its exit code. */
export function runToEnd(command, args, options = {}) {
  const child = spawn(command, args, { cwd: root, stdio: "inherit", ...options });
  let isMeant = false;
  whenToldToEnd((signal) => {
    isMeant = true;
    child.kill(signal);
  });
  // A program that somebody else killed has failed.
  child.on("exit", (code) => process.exit(code ?? (isMeant ? 0 : 1)));
}

/** Listens for Ctrl+C, the end of the terminal and that of npm, which doesn't hand on that it was told to end. */
function whenToldToEnd(end) {
  const signals = ["SIGINT", "SIGTERM", "SIGHUP"];
  for (const signal of signals) process.on(signal, end);
  const timer = setInterval(() => {
    if (!process.env.npm_lifecycle_event || process.ppid === parent) return;
    clearInterval(timer);
    end("SIGTERM");
  }, PARENT_INTERVAL_MS);
  return () => {
    for (const signal of signals) process.off(signal, end);
    clearInterval(timer);
  };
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
