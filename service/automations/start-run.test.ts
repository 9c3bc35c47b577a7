/*
 * Checks what a service does at its start with work left over from an earlier one: schedules that
 * came due meanwhile, and runs that were cut off. Each test stops one service before it starts the
 * next on the same data folder.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { type Clock, createClock } from "@/shared/clock";
import { automationRuns, runStatus } from "../records/automation-runs";
import { automations } from "../records/automations";
import { type Person, people } from "../records/people";
import { startService } from "../service";
import { startRun } from "./start-run";

/** Starts services one after the other with the same data. */
async function restartable() {
  const dataFolder = await mkdtemp(join(tmpdir(), "korvel-service-"));
  onTestFinished(() => rm(dataFolder, { recursive: true, force: true }));
  // Without a clock the service uses its own. Port 0 lets the system choose a free one.
  return (clock?: Clock) =>
    startService({ port: 0, dataFolder, fresh: false, development: false, ...(clock && { clock }) });
}

test("an automation that came due while the service was away runs once when it is back", async () => {
  const start = await restartable();
  // Counts right after the start without waiting, which works because `watchSchedules` looks for
  // due schedules before it returns.
  const runsAt = async (time: string) => {
    const service = await start(createClock(() => Date.parse(time)));
    const runs = automationRuns(service.store).list();
    await service.stop();
    // Ana's review of the week comes on Fridays at four.
    return runs.filter(({ automation_id }) => automation_id === "blueprint_weekinreview").length;
  };
  const before = await runsAt("2027-01-01T12:00:00Z");
  // The Fridays 8 and 15 January have both passed, yet one run is added. The next time is sought
  // from the present, so it is 22 January, and the start an hour later adds none.
  expect(await runsAt("2027-01-20T12:00:00Z")).toBe(before + 1);
  expect(await runsAt("2027-01-20T13:00:00Z")).toBe(before + 1);
});

test("a run that a restart cut off goes on without anybody looking at it", async () => {
  const start = await restartable();
  const first = await start();
  const [automation] = automations(first.store).list();
  if (!automation) throw new Error("There is no automation");
  const { id } = startRun(first, automation, people(first.store).get("user_ben") as Person);
  // Stopped at once, while the assistant is still at work.
  await first.stop();

  const second = await start();
  second.trialDesk.change({ assistant_speed: 1000 });
  const status = () => {
    const run = automationRuns(second.store).get(id);
    return run && runStatus(second.store, run);
  };
  // Still unfinished after the restart; the test opens no chat, so it is `resumeRuns` that has to
  // carry the run on.
  expect(status()).toBe("running");
  await expect.poll(status, { timeout: 20_000 }).toBe("completed");
  await second.stop();
});
