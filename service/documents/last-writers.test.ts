/*
 * Follows one canvas through three edits by two people, on a clock that the test moves itself, and
 * asks after each who wrote its present words.
 */
import { expect, onTestFinished, test } from "vitest";
import { createClock } from "@/shared/clock";
import { addCanvas } from "../records/add-canvas";
import { type Person, people } from "../records/people";
import { startTestService } from "../testing";
import { lastWriters } from "./last-writers";

const MINUTE_MS = 60_000;

test("whose window only made links of a colleague's words hasn't written them", async () => {
  let now = Date.parse("2027-01-04T09:00:00Z");
  const service = await startTestService({ clock: createClock(() => now) });
  onTestFinished(service.stop);
  const ana = people(service.store).get("user_ana") as Person;
  const { id } = addCanvas(service, ana, { title: "News", content: "Write the news." });
  expect(lastWriters(service, id)).toEqual([]);
  const writersAfter = (personId: string, text: string) => {
    // Sets each edit a minute apart from the one before.
    now += MINUTE_MS;
    service.editCanvas(id, text, personId);
    return lastWriters(service, id);
  };
  expect(writersAfter("user_ben", "Copy memo_1.")).toEqual(["user_ben"]);
  // Without brackets and target the link reads "Copy memo_1." again, so the search goes on to
  // Ben's version. Ana may be named beside him.
  expect(writersAfter("user_ana", "Copy [memo_1](http://localhost/m/memo_1).")).toContain("user_ben");
  expect(writersAfter("user_ana", "Write the news, please.")).toEqual(["user_ana"]);
});
