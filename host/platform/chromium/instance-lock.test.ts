/*
 * Runs `takeInstanceLock` against a lock file whose holder is played by a small HTTP server in
 * this process. The process number and the answer vary independently, because the lock goes by
 * both. Each test has its own temporary folder, so no lock carries over.
 */
import { spawnSync } from "node:child_process";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { createServer, type RequestListener } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { ENDING_STATUS, takeInstanceLock } from "./instance-lock";

const start = { arguments: ["korvel"], workingFolder: "/" };
/**
 * `spawnSync` returns after its child has exited, so this number belongs to a process that is
 * gone.
 */
const ENDED_PROCESS = spawnSync(process.execPath, ["--version"]).pid;

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "korvel-lock-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

/** A process that holds the lock and answers like this. */
async function holdLock(id: number, answer: RequestListener) {
  const server = createServer(answer);
  await new Promise<void>((done) => server.listen(0, "127.0.0.1", done));
  const controlAddress = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  writeFileSync(join(folder, "running-instance"), JSON.stringify({ process: id, controlAddress }));
  return server;
}

// An answer of 200 or 404 settles it without a look at the process number. Only silence, once the
// timeout has passed, makes the number decide.
test.each([
  { holder: "runs", id: process.pid, answer: () => 200, isTaken: false },
  { holder: "is too busy to answer", id: process.pid, answer: () => undefined, isTaken: false },
  { holder: "ended, and another program has its port", id: ENDED_PROCESS, answer: () => 404, isTaken: true },
  {
    holder: "ended, and a mute program has its port",
    id: ENDED_PROCESS,
    answer: () => undefined,
    isTaken: true,
  },
])("a second start takes the lock of a client that $holder: $isTaken", async ({ id, answer, isTaken }) => {
  const server = await holdLock(id, (_, response) => {
    // Without a status the request stays open, which is what the mute holders need.
    const status = answer();
    if (status) response.writeHead(status).end();
  });
  expect(await takeInstanceLock(folder, "http://127.0.0.1:9/", start)).toBe(isTaken);
  server.closeAllConnections();
  server.close();
});

test("a start right after a quit waits until the client has ended", async () => {
  let asked = 0;
  const server = await holdLock(process.pid, (_, response) => {
    asked += 1;
    response.writeHead(ENDING_STATUS, { Connection: "close" }).end();
    // The third attempt finds nobody listening, which counts as ended although this process number
    // still runs.
    if (asked === 2) server.close();
  });
  expect(await takeInstanceLock(folder, "http://127.0.0.1:9/", start)).toBe(true);
  expect(asked).toBe(2);
});
