/*
 * Runs the daily log file in a real temporary folder, with a clock the tests can move, and checks
 * the names and lines left on disk. Compression and deletion may go on after closing, so the names
 * are checked again until they fit.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { gunzipSync } from "node:zlib";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createClock } from "@/shared/clock";
import { DAY_MS } from "@/shared/durations";
import { DailyLogFile } from "./daily-log-file";

let folder: string;
let now: number;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "korvel-daily-"));
  // At 23:00 local time, a twelfth of a day, two hours, is enough to reach the 21st.
  now = new Date(2027, 0, 20, 23).getTime();
});
afterEach(() => rmSync(folder, { recursive: true }));

function open({ fileBytes = 1000 } = {}) {
  const limits = { fileBytes, keptDays: 14 };
  const file = new DailyLogFile({ folder, prefix: "application-", clock: createClock(() => now), limits });
  return {
    write: (message: string) => file.log({ level: "info", message }, () => {}),
    close: () => new Promise<void>((resolve) => file.end(resolve)),
  };
}

function messages(name: string): string[] {
  const bytes = readFileSync(join(folder, name));
  const text = String(name.endsWith(".gz") ? gunzipSync(bytes) : bytes);
  return text
    .trim()
    .split(/\r?\n/)
    .map((line) => JSON.parse(line).message);
}

const names = () => readdirSync(folder).sort();

test("each day has its file, which is compressed when it's over and goes after two weeks", async () => {
  // On the 20th the limit of 14 days is the 6th, so the file of the 5th goes and that of the 6th
  // is compressed. Opening the file of the 21st moves the limit to the 7th, and the 6th goes too.
  // The name with "1-" shares the prefix, but no day follows it, so it is left alone.
  writeFileSync(join(folder, "application-2027-01-05.log.gz"), "");
  writeFileSync(join(folder, "application-2027-01-06.log"), '{"message":"from a fortnight ago"}\n');
  writeFileSync(join(folder, "application-1-2027-01-01.log"), "another program's");
  const log = open();
  log.write("late");
  now += DAY_MS / 12;
  log.write("early");
  await log.close();
  await vi.waitFor(() =>
    expect(names()).toEqual([
      "application-1-2027-01-01.log",
      "application-2027-01-20.log.gz",
      "application-2027-01-21.log",
    ]),
  );
  expect(messages("application-2027-01-20.log.gz")).toEqual(["late"]);
  expect(messages("application-2027-01-21.log")).toEqual(["early"]);
});

test("a full file is followed by another, also when the program starts again", async () => {
  // A line with "one" takes 33 bytes with its line feed. Two make 66, past the 60 allowed, so
  // "three" opens part 1.
  const first = open({ fileBytes: 60 });
  for (const message of ["one", "two", "three"]) first.write(message);
  await first.close();
  await vi.waitFor(() =>
    expect(names()).toEqual(["application-2027-01-20.log.1", "application-2027-01-20.log.gz"]),
  );
  // Part 1 holds 35 bytes and still has room: "four" is appended there and fills it, and "five"
  // opens part 2.
  const second = open({ fileBytes: 60 });
  for (const message of ["four", "five"]) second.write(message);
  await second.close();
  await vi.waitFor(() => expect(names()).toHaveLength(3));
  expect(names().flatMap(messages).sort()).toEqual(["five", "four", "one", "three", "two"]);
});
