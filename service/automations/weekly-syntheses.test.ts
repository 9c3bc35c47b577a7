/*
 * Checks which moments of a made-up calendar lead to a synthesis, by moving the service's clock
 * and calling runDueSyntheses directly.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { createClock } from "@/shared/clock";
import { folders } from "../records/folders";
import { startTestService, type TestService } from "../testing";
import { runDueSyntheses } from "./weekly-syntheses";

let service: TestService;
/**
 * The clock reads this anew each time, so assigning it moves the service's time. Without a zone it
 * is local time, like the Monday hour.
 */
let now = "2027-01-01T12:00:00";

beforeAll(async () => {
  service = await startTestService({ clock: createClock(() => new Date(now).getTime()) });
});
afterAll(() => service.stop());

test("a folder is drawn together once a week, from the first Monday after it was asked for", async () => {
  const ana = service.as("user_ana");
  const { data } = await ana.POST("/folders", { body: { name: "Plans" } });
  const folder_id = data?.data.id ?? "";
  const body = { synthesis_auto_enabled: true };
  await ana.PATCH("/folders/{folder_id}", { params: { path: { folder_id } }, body });
  const times = [
    "2027-01-03T23:00:00",
    "2027-01-04T05:59:00",
    "2027-01-04T06:01:00",
    "2027-01-06T12:00:00",
    // The service didn't run on this Monday.
    "2027-01-12T09:00:00",
  ];
  const written = times.map((time) => {
    now = time;
    runDueSyntheses(service);
    const { synthesized_at } = folders(service.store).get(folder_id) ?? {};
    // Equal only if this very step wrote it. On Wednesday the folder still bears Monday's 06:01,
    // which gives false.
    return synthesized_at === new Date(time).toISOString();
  });
  expect(written).toEqual([false, false, true, false, true]);
});
