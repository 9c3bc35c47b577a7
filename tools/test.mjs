// Every check of the project, from a fresh clone to a walk through the running program.
// npm test            all of it
// npm test -- --quick without the walk
import { spawnSync } from "node:child_process";
import { findChromium } from "./find-chromium.mjs";
import { ensureBuilt, ensurePackages, fail, nodeStep, step } from "./run.mjs";

const quick = process.argv.includes("--quick");

ensurePackages();
ensureChromium();
nodeStep("Generated code", ["tools/generate.mjs"]);
nodeStep("Types", ["node_modules/typescript-native/bin/tsc", "--noEmit"]);
nodeStep("Format and lint", ["node_modules/@biomejs/biome/bin/biome", "check", "--error-on-warnings", "."]);
nodeStep("Directions of imports", ["tools/check-imports.mjs"]);
nodeStep("Tests", ["node_modules/vitest/vitest.mjs", "run"]);
if (!quick) {
  ensureBuilt();
  nodeStep("Walk through the running program", ["node_modules/@playwright/test/cli.js", "test"]);
}

function ensureChromium() {
  if (findChromium()) return;
  const mayInstall = process.platform === "linux" && process.getuid?.() === 0 && has("apt-get");
  if (!mayInstall) {
    fail("The tests need Chromium. Install it, or name an installed one in KORVEL_CHROMIUM, and try again.");
  }
  step("Package lists", "apt-get", ["update", "-qq"]);
  step("Chromium", "apt-get", ["install", "-qq", "-y", "--no-install-recommends", "chromium"], {
    env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" },
  });
}

function has(command) {
  return spawnSync(command, ["--version"], { stdio: "ignore" }).status === 0;
}
