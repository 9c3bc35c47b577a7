/*
 * Runs npm ci as a child process and turns its log into short progress lines. The log arrives on
 * stderr, which is read line by line until it ends; then the exit code, caught by listeners set up
 * beforehand, gives the answer.
 */
import { spawn } from "node:child_process";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { createInterface } from "node:readline";

const TOLD_PACKAGES = 100;

/** Installs what the lock file names but runs none of its scripts, tells how far npm is, and answers whether that went well. */
export async function installPackages(root) {
  // On Windows npm is a .cmd file, which Node starts only through a shell.
  const isWindows = process.platform === "win32";
  const npm = spawn(
    isWindows ? "npm.cmd" : "npm",
    ["ci", "--ignore-scripts", "--include", "dev", "--no-audit", "--no-fund", "--loglevel", "info"],
    {
      cwd: root,
      shell: isWindows,
      stdio: ["inherit", "inherit", "pipe"],
    },
  );
  // Listens before the log is read, or the end could pass unheard. An npm that can't be started
  // answers false instead of throwing.
  const isDone = new Promise((resolve) => {
    npm.once("error", () => resolve(false));
    npm.once("close", (code) => resolve(code === 0));
  });

  const total = countPackages(root);
  console.log(`Installing ${total} packages …`);
  let arrived = 0;
  for await (const line of createInterface({ input: npm.stderr })) {
    // Each fetched archive counts, and every hundredth is told. Lines that are neither http nor
    // info, such as warnings and errors, are passed on.
    if (/^npm http .*\.tgz/.test(line) && ++arrived % TOLD_PACKAGES === 0) console.log(`  ${arrived}`);
    else if (!/^npm (http|info) /.test(line)) console.error(line);
  }
  return isDone;
}

/** Without those for other systems. */
function countPackages(root) {
  // The entry with an empty path is the project itself and isn't counted. A package that names no
  // os or cpu fits every system.
  const { packages } = JSON.parse(readFileSync(join(root, "package-lock.json"), "utf8"));
  const isFor = (wanted, own) => !wanted || wanted.includes(own);
  return Object.entries(packages).filter(
    ([path, { os, cpu }]) => path && isFor(os, process.platform) && isFor(cpu, process.arch),
  ).length;
}
