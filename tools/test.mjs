// Every check of the project, from a fresh clone to a walk through the running program.
// npm test            all of it
// npm test -- --quick without the walk
import { spawnSync } from "node:child_process";
import { findChromium } from "./find-chromium.mjs";
import {
  attempt,
  ensureBuilt,
  ensureDatabase,
  ensurePackages,
  ensureService,
  fail,
  nodeStep,
} from "./run.mjs";

const quick = process.argv.includes("--quick");

await ensurePackages();
await ensurePrograms();
const beside = { beside: true };
const database = ensureDatabase();
await nodeStep("Generated code", ["tools/generate.mjs"]);
await Promise.all([
  nodeStep("Types", ["node_modules/typescript-native/bin/tsc", "--noEmit"], beside),
  nodeStep(
    "Format and lint",
    ["node_modules/@biomejs/biome/bin/biome", "check", "--error-on-warnings", "."],
    beside,
  ),
  nodeStep("Directions of imports", ["tools/check-imports.mjs"], beside),
  ...(quick ? [] : [ensureBuilt(beside), ensureService(beside)]),
]);
await Promise.all([
  nodeStep("Tests in the browser", ["node_modules/vitest/vitest.mjs", "run", "--project", "browser"]),
  database.then(() =>
    nodeStep("Tests in Node.js", ["node_modules/vitest/vitest.mjs", "run", "--project", "node"], beside),
  ),
]);
if (!quick)
  await nodeStep("Walk through the running program", ["node_modules/@playwright/test/cli.js", "test"]);

/** Installs the programs that tests use, where it may. Without Chromium there are no tests. */
async function ensurePrograms() {
  const missing = missingPrograms();
  const mayInstall = process.platform === "linux" && process.getuid?.() === 0 && has("apt-get");
  if (missing.length > 0 && mayInstall) {
    await attempt("Package lists", "apt-get", ["update", "-qq"]);
    // One that a system doesn't know keeps all from being installed.
    if (!(await install(missing)) && missing.length > 1) for (const name of missing) await install([name]);
  }
  if (findChromium()) return;
  fail("The tests need Chromium. Install it, or name an installed one in KORVEL_CHROMIUM, and try again.");
}

function missingPrograms() {
  return [
    !findChromium() && "chromium",
    // Draws pages with less of the processor.
    !has("chromium-headless-shell") && "chromium-headless-shell",
    // Closes off the terminal of canvases.
    !has("bwrap") && "bubblewrap",
  ].filter(Boolean);
}

function install(names) {
  return attempt(names.join(", "), "apt-get", ["install", "-qq", "-y", "--no-install-recommends", ...names], {
    env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" },
  });
}

function has(command) {
  return spawnSync(command, ["--version"], { stdio: "ignore" }).status === 0;
}
