import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { automationRuns, runStatus } from "../records/automation-runs";
import { automations } from "../records/automations";
import { type Person, people } from "../records/people";
import { startService } from "../service";
import { startRun } from "./start-run";

test("a run that a restart cut off goes on without anybody looking at it", async () => {
  const dataFolder = await mkdtemp(join(tmpdir(), "korvel-service-"));
  onTestFinished(() => rm(dataFolder, { recursive: true, force: true }));
  const start = () => startService({ port: 0, dataFolder, fresh: false, development: false });

  const first = await start();
  const [automation] = automations(first.store).list();
  if (!automation) throw new Error("There is no automation");
  const { id } = startRun(first, automation, people(first.store).get("user_ben") as Person);
  await first.stop();

  const second = await start();
  second.trialDesk.change({ assistant_speed: 1000 });
  const status = () => {
    const run = automationRuns(second.store).get(id);
    return run && runStatus(second.store, run);
  };
  expect(status()).toBe("running");
  await expect.poll(status, { timeout: 20_000 }).toBe("completed");
  await second.stop();
});
