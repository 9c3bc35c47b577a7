/*
 * Drives the tray as a user and the rest of the app would, on a memory platform whose clock the
 * tests set. What the tray does to the outside lands in one list, `sent`, in the order it happens.
 * Menus are compared as plain labels and chosen from by label, so the tests also pin down the
 * wording. The last two tables check the shortening of titles and the relative times by
 * themselves.
 */
import { expect, it } from "vitest";
import type { CalendarEvent } from "@/api/types";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import type { MenuItem } from "@/host/platform/menu";
import type { SystemInfo } from "@/host/platform/platform";
import { chooseCommand } from "@/host/platform/shell/shell-menus";
import { MINUTE_MS } from "@/shared/durations";
import { formatRelativeStart, truncateTrayTitle } from "./meeting-texts";
import { MenuBarTray } from "./menu-bar-tray";

/**
 * Gives a tray that is already initialised, at 08:00 and with the meetings switched on, with
 * helpers that read the menu anew at each call.
 */
function start(system: SystemInfo["name"] = "macos") {
  const platform = createMemoryPlatform({ system });
  const { clock, menus } = platform;
  clock.set(at("08:00"));
  const sent: unknown[] = [];
  const stored = { menuBarMeetingsEnabled: true };
  // Does nothing until a check for updates begins and puts its own rejection here.
  let endCheck = () => {};
  const tray = new MenuBarTray({
    platform,
    log: recordingLog(),
    settings: {
      getSetting: (key) => stored[key as "menuBarMeetingsEnabled"] as never,
      setSetting: (key, value) => void Object.assign(stored, { [key]: value }),
    },
    bridge: {
      sendToAllAppWindows: (channel, ...payload) => void sent.push([channel, ...payload]),
      showPrimaryWindowAndSend: async (channel, ...payload) => void sent.push([channel, ...payload]),
    },
    showMainWindow: () => void sent.push("show"),
    confirmQuit: () => void sent.push("quit"),
    stopRecording: async () => void sent.push("stop recording"),
    stopComputerUse: async () => void sent.push("stop computer use"),
    // Stays pending until the test ends it, so that the state during a check can be looked at.
    userFacingUpdatesCheck: () =>
      new Promise((_, reject) => {
        endCheck = () => reject(new Error("offline"));
      }),
  });
  tray.init();
  // Also checks that the tray has exactly one item, whenever a test looks at it.
  const item = () => {
    const [first, ...others] = menus.tray;
    if (!first || others.length > 0) throw new Error("There must be one item");
    return first;
  };
  return {
    ...{ clock, tray, sent, stored, item },
    // Wrapped, because the variable changes later: passing it directly would hand out the empty
    // function.
    endCheck: () => endCheck(),
    choose: (label: string) => chooseCommand(item().menu, [label]),
    title: () => item().title,
    labels: () => item().menu.map(describe),
    /** What stands above the commands. */
    meetings: () => item().menu.map(describe).join("\n").split("\nOpen Korvel")[0]?.split("\n"),
  };
}

/**
 * Parentheses mark an entry that can't be chosen, a dash a separator.
 */
function describe(item: MenuItem): string {
  if (item.kind !== "command") return "-";
  return item.enabled === false ? `(${item.label})` : item.label;
}

/** Today, by the clock of this machine. */
function at(time: string): number {
  // Hours above 23 roll over, so "34:00" is 10:00 on the next day.
  const [hours = 0, minutes = 0] = time.split(":").map(Number);
  return new Date(2026, 0, 5, hours, minutes).getTime();
}

/**
 * The title serves as id too, which lets a test recognise the event in what is sent.
 */
function event(title: string | null, from: string, to: string, changes: Partial<CalendarEvent> = {}) {
  const times = { start_at: new Date(at(from)).toISOString(), end_at: new Date(at(to)).toISOString() };
  return { id: title ?? "untitled", title, provider: "google", ...times, ...changes } as CalendarEvent;
}

const WEEKLY = event("Weekly sync", "10:00", "10:30");
const REVIEW = event("Review", "10:30", "11:00");

// At 10:15, with Review 15 minutes away, the running meeting keeps the title; at 10:21, with 9 to
// go, Review has it. At 11:00 both are over, the last one to the minute.
it.each([
  { now: "09:52", events: [WEEKLY], title: " Weekly sync • in 8m", header: "(Starts in 8m)" },
  { now: "10:21", events: [REVIEW, WEEKLY], title: " Review • in 9m", header: "(Starts in 9m)" },
  { now: "10:15", events: [WEEKLY, REVIEW], title: " Weekly sync • ends in 15m", header: "(Ends in 15m)" },
  {
    now: "09:00",
    events: [event("Late", "16:00", "17:00")],
    title: " Late • in 7h",
    header: "(Starts in 7h)",
  },
  { now: "11:00", events: [WEEKLY, REVIEW], title: "", header: "Open Korvel (DEV)" },
])("at $now, the menu bar reads “$title”", ({ now, events, title, header }) => {
  const given = start();
  given.clock.set(at(now));
  given.tray.setUpcomingMeetings(events);
  expect([given.title(), given.labels()[0]]).toEqual([title, header]);
});

it("lists the meetings of today that aren't over, and opens the one that was chosen", () => {
  const { clock, tray, meetings, choose, sent } = start();
  clock.set(at("10:21"));
  const canvases = [{ id: "memo_1" }] as CalendarEvent["canvases"];
  // Out of order on purpose. Breakfast is over, and the full-day event, the one without a start
  // and tomorrow's don't appear.
  tray.setUpcomingMeetings([
    event(null, "14:00", "14:15"),
    event("Breakfast", "08:00", "08:30"),
    event("Holiday", "00:00", "23:59", { period: { type: "full_day" } }),
    event("Without a time", "12:00", "12:30", { start_at: "" }),
    event("Tomorrow", "34:00", "35:00"),
    event("Plans\nfor\u2028the next year of the whole company", "12:00", "12:30"),
    { ...WEEKLY, calendar_id: "work", canvases },
    REVIEW,
  ]);
  // Line breaks in a title become spaces, and the long one keeps 34 characters before its "…", 35
  // in all.
  expect(meetings()).toEqual([
    "(Starts in 9m)",
    "Review  —  10:30 - 11:00",
    "-",
    "(Today)",
    "Weekly sync  —  10:00 - 10:30 (in progress)",
    "Plans for the next year of the who…  —  12:00 - 12:30",
    "(No title)  —  14:00 - 14:15",
    "-",
  ]);
  // The label has to match in full, with its suffix.
  choose("Weekly sync  —  10:00 - 10:30 (in progress)");
  const chosen = { calendarEventId: "Weekly sync", calendarEventCalendarId: "work", canvasId: "memo_1" };
  expect(sent).toEqual([["open-calendar-event", chosen]]);
});

it("follows the minutes of the clock until the last meeting is over", async () => {
  const { clock, tray, title } = start();
  // A minute and a half before the start, which is rounded up to two.
  clock.set(at("09:58") + 30_000);
  tray.setUpcomingMeetings([WEEKLY]);
  expect(title()).toBe(" Weekly sync • in 2m");
  // Reaches 09:59:00, where the title has to change by itself: nothing calls the tray in between.
  await clock.advance(30_000);
  expect(title()).toBe(" Weekly sync • in 1m");
  await clock.advance(MINUTE_MS);
  expect(title()).toBe(" Weekly sync • ends in 30m");
  // Ends at 10:30 exactly, which already counts as over.
  await clock.advance(30 * MINUTE_MS);
  expect(title()).toBe("");
});

it("hides the next meeting at once when the user wants that, and tells the open settings", () => {
  const { clock, tray, title, meetings, choose, sent, stored } = start();
  clock.set(at("09:52"));
  tray.setUpcomingMeetings([WEEKLY]);
  choose("Show next meeting in menu bar");
  expect([title(), stored.menuBarMeetingsEnabled, sent]).toEqual([
    "",
    false,
    [["menu-bar-meetings-changed", { enabled: false }]],
  ]);
  // Just the title beside the icon goes; the menu still lists the meeting.
  expect(meetings()).toContain("Weekly sync  —  10:00 - 10:30");
  // The way for a change that is made elsewhere, here back to on.
  tray.setMenuBarMeetingsEnabled(true);
  expect(title()).toBe(" Weekly sync • in 8m");
});

it("shows that a recording runs, and ends it", () => {
  const { tray, item, labels, choose, sent } = start();
  tray.setIsRecording(true);
  // Whole labels are compared, so "New Canvas with Recording" doesn't count as "New Canvas".
  expect([item().image, labels().includes("New Canvas")]).toEqual(["recording", false]);
  choose("Stop recording");
  // Choosing the entry just asks for the end, so the test reports it itself.
  tray.setIsRecording(false);
  expect([item().image, labels().includes("New Canvas"), sent]).toEqual(["normal", true, ["stop recording"]]);
});

it("on Windows, updates are looked for once at a time", async () => {
  const { clock, item, labels, choose, endCheck } = start("windows");
  expect(item().image).toBe("application");
  choose("Check for Updates...");
  expect(labels()).toContain("(Checking for Updates...)");
  // A failed check has to free the entry as well.
  endCheck();
  // Gives the tray the chance to react to the rejection.
  await clock.advance(0);
  expect(labels()).toContain("Check for Updates...");
});

it("offers to stop the control of the desktop, and to try again", () => {
  const { tray, labels, choose, sent } = start();
  tray.setComputerUseActivity({ action: null, phase: "running", startedAt: 0 });
  expect(labels()[0]).toBe("(Computer control is active)");
  choose("Stop Computer Use");
  // The control is still reported after the stop, now as one that failed, and the wording follows.
  tray.setComputerUseActivity({ action: null, phase: "stop_failed", startedAt: 0 });
  expect(labels().slice(0, 2)).toEqual([
    "(Computer control may still be active)",
    "Retry stopping Computer Use",
  ]);
  expect(sent).toEqual(["stop computer use"]);
});

// With a limit of 20 the cut comes after 19 characters. In the third row that would halve the
// emoji, so it goes whole; in the fourth the spaces before the cut go too.
it.each([
  ["a".repeat(20), "a".repeat(20)],
  ["a".repeat(25), `${"a".repeat(19)}…`],
  [`${"a".repeat(18)}🚚bc`, `${"a".repeat(18)}…`],
  [`${"a".repeat(17)}  bcd`, `${"a".repeat(17)}…`],
])("cuts “%s” to “%s”", (text, short) => {
  expect(truncateTrayTitle(text, 20)).toBe(short);
});

// Begun minutes count in full, and a full hour is written without "0m".
it.each([
  [-1, "now"],
  [0.5, "in 1m"],
  [60, "in 1h"],
  [61, "in 1h 1m"],
])("%s minutes from now reads “%s”", (minutes, text) => {
  expect(formatRelativeStart(minutes * MINUTE_MS, 0)).toBe(text);
});
