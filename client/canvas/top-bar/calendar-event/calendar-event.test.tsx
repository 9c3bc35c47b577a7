/*
 * Checks the calendar event's parts from the inside out: how descriptions are turned into markup
 * and links, how they unfold, how dates and languages are worded, and at last the popover with its
 * settings. The description is rendered alone and compared as HTML, the wording functions are
 * called directly, and the last two tests open the whole button with a signed-in person and a fake
 * service that has no folders.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { CalendarEvent } from "@/api/types";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { CalendarEventButton } from "./calendar-event-button";
import { CalendarEventDescription } from "./calendar-event-description";
import { eventTime } from "./event-time";
import { recordingLanguageLabel } from "./meeting-setting-labels";
import type { DescriptionFormat } from "./parse-event-description";

/**
 * Returns only the element that holds the parsed text, so that the button below it stays out of
 * the comparisons.
 */
async function show(description: string, format: DescriptionFormat) {
  const { container } = await render(<CalendarEventDescription description={description} format={format} />);
  return container.querySelector("[data-slot=calendar-event-description-content]") as HTMLElement;
}

// Each row holds a description, its format and the exact markup expected, classes included, so
// restyling these elements means changing the rows too. Tags that aren't kept leave their text
// behind, as "Line" shows; attributes such as onclick are dropped; and a link to a script or to a
// path becomes plain text. As "text", the same tags are shown as characters.
test.each<[string, DescriptionFormat, string]>([
  ["<b>Bold</b> &amp; plain", "html", '<strong class="font-semibold">Bold</strong> &amp; plain'],
  ["<b>Bold</b>", "text", "&lt;b&gt;Bold&lt;/b&gt;"],
  ["<x-note>Line</x-note> &amp;\n more", "html", "Line &amp;\n more"],
  [
    '<p onclick="x()" style="color:red">A<script>alert(1)</script></p>',
    "html",
    '<p class="my-1">A<span>alert(1)</span></p>',
  ],
  ['<b></b><a href="javascript:alert(1)">Click</a>', "html", '<strong class="font-semibold"></strong>Click'],
  ['<b></b><a href="/settings">Click</a>', "html", '<strong class="font-semibold"></strong>Click'],
])("%s as %s", async (description, format, html) => {
  expect((await show(description, format)).innerHTML).toBe(html);
});

test("addresses become links once, also between angle brackets", async () => {
  // The first address is bare and stands between angle brackets, where it could be taken for a
  // tag. The second is the text of a link that leads elsewhere, and must not become a link within
  // that link.
  const text = '<br>See <https://a.example/1> or <a href="https://b.example/">https://c.example</a>';
  const content = await show(text, "html");
  expect([...content.querySelectorAll("a")].map(({ href, text }) => [href, text])).toEqual([
    ["https://a.example/1", "https://a.example/1"],
    ["https://b.example/", "https://c.example"],
  ]);
});

test("a long description opens and closes, a short one offers nothing", async () => {
  const lines = (count: number) => Array.from({ length: count }, (_, line) => `Line ${line}`).join("\n");
  const screen = await render(<CalendarEventDescription description={lines(6)} format="text" />);
  await expect.element(page.getByRole("button")).not.toBeInTheDocument();
  // The same component gets the longer text, so this also checks that the height is measured
  // again.
  await screen.rerender(<CalendarEventDescription description={lines(40)} format="text" />);
  await page.getByRole("button", { name: "Show more" }).click();
  await page.getByRole("button", { name: "Show less" }).click();
  await expect.element(page.getByRole("button", { name: "Show more" })).toBeVisible();
});

// The end is the first moment after the event. One millisecond before Dec 29, 00:00 is still Dec
// 28, so the first row has no end; the second ends on Dec 29. The offset in the second row shows
// that days are read in the zone they were written in, whatever the browser's own.
test.each([
  ["2026-12-28T00:00:00Z", "2026-12-29T00:00:00Z", "Mon, Dec 28", undefined],
  ["2026-12-28T00:00:00-08:00", "2026-12-30T00:00:00-08:00", "Mon, Dec 28", "Tue, Dec 29"],
])("whole days from %s to %s", (start_at, end_at, start, end) => {
  const time = eventTime({ period: { type: "full_day" }, start_at, end_at }, true);
  expect(time).toEqual({ label: "Date", start, end });
});

// The event's language wins, and the person's own appears only as a default. "de" is named by the
// list, "pt" isn't in it and gets its name from Intl, and "xx1" is no valid code, so it is shown
// in capitals.
test.each([
  [null, null, "Default"],
  [null, "de", "Default (German)"],
  ["pt", "de", "Portuguese"],
  ["xx1", null, "XX1"],
])("the language %s of an event, %s of its person: %s", (eventCode, userCode, label) => {
  const languages = [{ code: "de", name: "German" }];
  expect(recordingLanguageLabel({ eventCode, userCode, languages })).toBe(label);
});

/**
 * Has no calendar_id, the field that decides whether the settings can be edited.
 */
const event: CalendarEvent = {
  ...{ id: "event_1", title: "Weekly sync", ical_uid: "uid_1", provider: "google" },
  ...{ start_at: "2026-12-28T09:00:00Z", end_at: "2026-12-28T09:45:00Z" },
};

test("who wasn't invited to a meeting sees how it is treated, but isn't offered to change it", async () => {
  fakeService({ "GET /folders": { data: [] } });
  await openView(<CalendarEventButton canvasId="memo_1" event={event} />, { user: ana });
  await page.getByRole("button", { name: "Calendar event" }).click();
  await expect.element(page.getByText("Auto-record", { exact: true })).toBeVisible();
  // Looked for only after "Auto-record" is visible; earlier, the button would be missing simply
  // because the popover wasn't drawn yet.
  expect(page.getByRole("button", { name: "Edit settings" }).elements()).toEqual([]);
});

test("the settings of a meeting open from its notes", async () => {
  fakeService({ "GET /folders": { data: [] } });
  const own = { ...event, calendar_id: "ana" };
  await openView(<CalendarEventButton canvasId="memo_1" event={own} />, { user: ana });
  await page.getByRole("button", { name: "Calendar event" }).click();
  await page.getByRole("button", { name: "Edit settings" }).click();
  await expect.element(page.getByRole("heading", { name: 'Settings for "Weekly sync"' })).toBeVisible();
  // The popover must have closed when the dialog opened, and its button with it.
  await expect.element(page.getByRole("button", { name: "Edit settings" })).not.toBeInTheDocument();
});
