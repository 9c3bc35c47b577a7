/*
 * Runs real command lines through a started test service and checks their output, exit codes and
 * refused hosts. The tests share one service, one chat and therefore one folder, so files and
 * settings that a test leaves behind are there for the next. They also share a clock that `later`
 * moves ahead, which lets a session run out without waiting. Where the machine can't close off a
 * shell, the tests that depend on it are skipped.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, expect, test } from "vitest";
import { createClock } from "@/shared/clock";
import { HOUR_MS } from "@/shared/durations";
import { chats } from "../records/chats";
import { organizations } from "../records/organizations";
import { people } from "../records/people";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService, type TestService } from "../testing";
import { canCloseOff } from "./closed-shell";
import type { CommandEnd } from "./run-command";

let service: TestService;
let later = 0;

beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => Date.now() + later) });
});
afterAll(() => service.stop());

async function run(line: string): Promise<CommandEnd & { stdout: string; stderr: string }> {
  const chat = chats(service.store).list()[0];
  const person = people(service.store).get("user_ana");
  if (!chat || !person) throw new Error("The seeds have changed");
  const output = { stdout: "", stderr: "" };
  const end = await new Promise<CommandEnd>((onEnd, onError) => {
    const onOutput = (text: string, stream: keyof typeof output) => {
      output[stream] += text;
    };
    // `runCommand` resolves once the command has started, so the result comes from `onEnd`. Its
    // rejection has to be passed on, or a command that never starts would leave this waiting until
    // the test times out.
    service.runCommand({ chat, person, line, listener: { onOutput, onEnd } }).catch(onError);
  });
  return { ...end, ...output };
}

test("a command works beside the canvas's text, and its outputs stay apart", async () => {
  expect(await run("ls canvas.md; echo aside >&2; exit 3")).toMatchObject({
    stdout: "canvas.md\n",
    stderr: "aside\n",
    exitCode: 3,
  });
});

test("a colleague's file in the folder doesn't run in place of Python's own", async (context) => {
  if (!(await canCloseOff())) return context.skip();
  // Python would look first in the current folder for `-c` and in the script's own folder for
  // count.py. Both ways are tried, and either would print "taken over".
  const line = `echo 'print("taken over")' > csv.py; echo 'import csv' > count.py; python3 -c 'import csv'; python3 count.py`;
  expect(await run(`${line}; rm csv.py count.py`)).toMatchObject({ stdout: "", stderr: "", exitCode: 0 });
});

test("a later session finds the files of the one before only where the organisation keeps them", async () => {
  const keep = (computer_persist_disk: boolean) =>
    organizations(service.store).patch(NORTHWIND, { computer_persist_disk });
  const files = async () => (await run("ls")).stdout.split("\n");
  await run("touch notes.txt");
  // An hour is more than the 30 minutes after which a session is over, so the next command begins
  // a new one.
  later += HOUR_MS;
  expect(await files()).toContain("notes.txt");
  keep(false);
  // The `ls` before has just used the folder, so the session goes on and the new setting empties
  // nothing yet.
  expect(await files()).toContain("notes.txt");
  later += HOUR_MS;
  expect(await files()).not.toContain("notes.txt");
  // Emptying comes before the copies are refreshed, so the canvas's text is back at once.
  expect(await files()).toContain("canvas.md");
  keep(true);
});

test("commands reach a host of this network only while the organisation's list names it, and never Korvel", async (context) => {
  if (!(await canCloseOff())) return context.skip();
  const server = createServer((request, response) => response.end(`read ${request.url}`));
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const { port } = server.address() as AddressInfo;
  // What listens inside is asked directly, unless one insists.
  const insist = "curl -sS --max-time 20 --noproxy ''";
  const fetched = `${insist} http://localhost:${port}/page`;
  const set = (allowed_url_patterns: string, network_mode: "manual" | "allow_all") =>
    organizations(service.store).patch(NORTHWIND, { allowed_url_patterns, network_mode });
  try {
    set("", "manual");
    const refused = await run(fetched);
    expect(refused.stdout).toContain("localhost isn't on the organization's allowlist");
    expect([...refused.refusals.keys()]).toEqual(["localhost"]);

    set("", "allow_all");
    expect((await run(fetched)).stdout).not.toContain("read");
    // Without `--noproxy ''` curl connects to localhost inside the sandbox, whose network is its
    // own and has nothing listening on this port.
    expect((await run(`curl -sS http://localhost:${port}/page`)).exitCode).not.toBe(0);

    set("localhost", "manual");
    expect((await run(fetched)).stdout).toBe("read /page");
    // A tunnel, as to a server that speaks TLS.
    expect((await run(`${fetched} --proxytunnel`)).stdout).toBe("read /page");
    expect((await run(`${insist} ${service.address}/`)).stdout).toContain("Korvel isn't reached this way");
  } finally {
    server.close();
  }
});
