/*
 * Starts real services on temporary folders and checks what holds across their whole life: what a
 * restart keeps, who can read the files, and what happens when a port or a folder is already in
 * use. Each test stops the services it started, since a running one holds its folder and its port.
 */
import { chmodSync, statSync } from "node:fs";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { people } from "./records/people";
import { startService } from "./service";
import { signInDesktop } from "./sessions/sessions";

/**
 * The folder is removed when the test ends, even if it failed.
 */
async function dataFolder(): Promise<string> {
  const folder = await mkdtemp(join(tmpdir(), "korvel-service-"));
  onTestFinished(() => rm(folder, { recursive: true, force: true }));
  return folder;
}

/**
 * Port 0 lets the system choose a free one, so tests don't collide.
 */
const start = (folder: string, port = 0, fresh = false) =>
  startService({ port, dataFolder: folder, fresh, development: false });

test("people stay signed in and keep their changes across a restart, until somebody begins anew", async () => {
  const folder = await dataFolder();
  const first = await start(folder);
  const headers = { authorization: `Bearer ${signInDesktop(first, "user_ben")}` };
  people(first.store).patch("user_ben", { title: "Astronaut" });
  await first.stop();

  // The same token is used again, so the session must have come from the folder.
  const second = await start(folder);
  const me = await (await fetch(`${second.address}/api/users/me`, { headers })).json();
  expect(me.data.title).toBe("Astronaut");
  await second.stop();

  const third = await start(folder, 0, true);
  expect((await fetch(`${third.address}/api/users/me`, { headers })).status).toBe(401);
  expect(people(third.store).get("user_ben")?.title).toBe("Engineer, Platform");
  await third.stop();
});

test("nobody else on the machine can read what is stored, whoever made the folder", async () => {
  const folder = join(await dataFolder(), "data");
  // The mask leaves the rights of the group and of others: 0o644 would give 0o044, and only 0
  // passes.
  const modes = () =>
    ["files", "korvel.sqlite", "korvel.sqlite-wal"].map((name) => statSync(join(folder, name)).mode & 0o077);
  const first = await start(folder);
  expect([statSync(folder).mode & 0o077, ...modes()]).toEqual([0, 0, 0, 0]);
  await first.stop();
  // Opened up while nothing runs, so the next start has to tighten them again.
  chmodSync(join(folder, "korvel.sqlite"), 0o644);
  chmodSync(join(folder, "files"), 0o755);
  const second = await start(folder);
  expect(modes()).toEqual([0, 0, 0]);
  await second.stop();
});

test("a taken port is said in one plain sentence, and nothing stays behind", async () => {
  const running = await start(await dataFolder());
  const port = Number(new URL(running.address).port);
  // The second service has a folder of its own, which leaves the port as the only conflict.
  await expect(start(await dataFolder(), port)).rejects.toThrow(`Port ${port} is taken. Choose another one`);
  await running.stop();
});

test("a second service is kept from the data of a running one, and may begin anew there once that has ended", async () => {
  const folder = await dataFolder();
  const running = await start(folder);
  people(running.store).patch("user_ben", { title: "Astronaut" });
  // Asks to begin anew on purpose: the refusal must come before anything is wiped, as the next
  // line checks.
  await expect(start(folder, 0, true)).rejects.toThrow("Another Korvel uses the folder");
  expect(people(running.store).get("user_ben")?.title).toBe("Astronaut");
  await running.stop();
  const next = await start(folder);
  expect(people(next.store).get("user_ben")?.title).toBe("Astronaut");
  await next.stop();
});

test("a page that points a name of its own at this machine gets nothing", async () => {
  // With node:http the Host header can differ from the address that is really called.
  const { request } = await import("node:http");
  const running = await start(await dataFolder());
  const status = await new Promise((resolve) => {
    const headers = { host: "korvel.elsewhere.example" };
    request(`${running.address}/api/features`, { headers }, (answer) => resolve(answer.statusCode)).end();
  });
  expect(status).toBe(403);
  await running.stop();
});
