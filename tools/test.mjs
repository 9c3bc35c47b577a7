// Every check of the project, from a fresh clone to a walk through the running program.
// npm test            all of it
// npm test -- --quick without the walk
import { spawnSync } from "node:child_process";
import { findChromium } from "./find-chromium.mjs";
import { attempt, ensurePackages, fail, nodeStep } from "./run.mjs";

const quick = process.argv.includes("--quick");

await ensurePackages();
ensurePrograms();
nodeStep("Generated code", ["tools/generate.mjs"]);
nodeStep("Types", ["node_modules/typescript-native/bin/tsc", "--noEmit"]);
nodeStep("Format and lint", ["node_modules/@biomejs/biome/bin/biome", "check", "--error-on-warnings", "."]);
nodeStep("Directions of imports", ["tools/check-imports.mjs"]);
nodeStep("Tests", ["node_modules/vitest/vitest.mjs", "run"]);
if (!quick) nodeStep("Walk through the running program", ["node_modules/@playwright/test/cli.js", "test"]);

/** Installs the programs that tests use, where it may. Without Chromium there are no tests. */
function ensurePrograms() {
  const missing = missingPrograms();
  const mayInstall = process.platform === "linux" && process.getuid?.() === 0 && has("apt-get");
  if (missing.length > 0 && mayInstall) {
    attempt("Package lists", "apt-get", ["update", "-qq"]);
    // One that a system doesn't know keeps all from being installed.
    if (!install(missing) && missing.length > 1) for (const name of missing) install([name]);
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
