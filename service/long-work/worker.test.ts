/*
 * Starts a separate Node process in the temporary folder, has it send one message to the worker
 * and checks which kind of answer comes back.
 */
import { execFile } from "node:child_process";
import { tmpdir } from "node:os";
import { fileURLToPath } from "node:url";
import { promisify } from "node:util";
import { expect, test } from "vitest";

test("long work is done whichever folder the service was started from", async () => {
  const program = `
    const { Worker } = require("node:worker_threads");
    const worker = new Worker(${JSON.stringify(fileURLToPath(new URL("worker.mjs", import.meta.url)))});
    worker.postMessage({ name: "firstState", input: ["Some words"] });
    worker.once("message", (done) => {
      console.log(Object.keys(done).join());
      process.exit();
    });`;
  const { stdout } = await promisify(execFile)(process.execPath, ["-e", program], { cwd: tmpdir() });
  // A refusal or a failure would print its own key instead.
  expect(stdout.trim()).toBe("result");
});
