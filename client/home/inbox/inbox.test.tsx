/*
 * Runs the inbox popover in a browser against a fake service, and tries the text and icon helpers
 * as plain functions. In the popover tests inbox() sets the answers, openView shows the popover,
 * and replacing an entry of service.answers changes what later requests get. What the user sees is
 * looked up by role, name or text, and what was sent is read from the requests that the service
 * recorded.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { InboxNotification } from "@/api/types";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { inboxNotificationIcon } from "./inbox-notification-icon";
import { InboxPopover } from "./inbox-popover";
import { inboxNotificationMarkdown, stripMarkdownSummary } from "./notification-text";

const LIST = "GET /users/me/notifications";
const COUNT = "GET /users/me/notifications/unread_count";
const READ = "POST /users/me/notifications/read";

/**
 * With read_at null an entry starts out unread. The text stands both in message and in the single
 * part of the rich content.
 */
function entry(id: string, created_at: string, text: string, link?: string): InboxNotification {
  const parts = [{ type: "text", plain_text: text, text }];
  return {
    id,
    type: "news",
    created_at,
    read_at: null,
    message: text,
    content: { message: { parts } },
    link,
  };
}

function inbox(unread_count: number) {
  return fakeService({
    [COUNT]: { data: { unread_count } },
    // The same instant is written in two ways.
    [LIST]: {
      data: [
        entry("b", "2026-12-31T12:00:00+00:00", "Newer", "/m/memo_1"),
        entry("a", "2026-12-31T10:30:00+01:00", "Older", "/m/memo_2"),
      ],
      page_info: {},
    },
    [READ]: { data: { marked_read_count: 1 } },
  });
}

/**
 * Matched by how the name begins, since the count may follow it, as in "Notifications, 99 unread".
 */
const bell = page.getByRole("button", { name: /^Notifications/ });
/**
 * A function, so that expect.poll looks the marks up afresh at each try.
 */
const unreadMarks = () => page.getByRole("img", { name: "Unread" }).elements();

test("an opened notification and all older ones are read, and closing the list reads the rest", async () => {
  const service = inbox(100);
  const { address } = await openView(<InboxPopover />, { user: {} });
  await expect.element(page.getByText("99+")).toBeVisible();
  await userEvent.click(bell);
  await expect.poll(unreadMarks).toHaveLength(2);
  // Set before the click: marking as read asks for the count again, and the old answer would bring
  // 100 back.
  service.answers[COUNT] = { data: { unread_count: 99 } };
  await page.getByRole("link", { name: "Older" }).click();
  await expect.poll(address).toBe("/m/memo_2");
  await expect.element(page.getByRole("button", { name: "Notifications, 99 unread" })).toBeVisible();

  // The service is slow to say so again.
  service.answers[LIST] = () => new Promise(() => {});
  await userEvent.click(bell);
  // The list's new answer stays pending forever, so the one mark left has to come from the cached
  // pages. 10:30+01:00 is 09:30 UTC, which makes "Older" read, while "Newer" at 12:00 UTC lies
  // after it.
  await expect.poll(unreadMarks).toHaveLength(1);
  await userEvent.keyboard("{Escape}");
  // One request came from opening the notification, the second from closing the list.
  await expect.poll(() => service.asked().filter((name) => name === READ)).toHaveLength(2);
  const bodies = await Promise.all(
    service.requests.filter(({ url }) => url.endsWith("/read")).map((request) => request.json()),
  );
  // The notification's own time is sent as it was written, with its offset.
  expect(bodies[0]).toEqual({ before: "2026-12-31T10:30:00+01:00" });
  // Closing sends the present time instead, with a minute's allowance for a slow run.
  expect(Date.now() - Date.parse(bodies[1].before)).toBeLessThan(60_000);
});

test("who presses the rail's bell reads the list that pointing at it had opened", async () => {
  const service = inbox(2);
  await openView(<InboxPopover rail />, { user: {} });
  await userEvent.hover(bell);
  await expect.element(page.getByRole("dialog", { name: "Notifications" })).toBeVisible();
  // The list is already open from the hover, so this click must not count as closing it for good.
  await userEvent.click(bell);
  await userEvent.keyboard("{Escape}");
  await expect.poll(service.asked).toContain(READ);
});

test("what came since the last count is read with the rest", async () => {
  const service = inbox(0);
  await openView(<InboxPopover />, { user: {} });
  // The first count of 0 has to be asked for before the answer changes, or the popover might start
  // with 2.
  await expect.poll(service.asked).toContain(COUNT);
  service.answers[COUNT] = { data: { unread_count: 2 } };
  await userEvent.click(bell);
  await page.getByRole("button", { name: "Mark all read" }).click();
  await expect.poll(service.asked).toContain(READ);
});

test("a list that fails can be tried again", async () => {
  const service = inbox(0);
  // Kept so that the working answer can be put back before the second try.
  const answer = service.answers[LIST];
  service.answers[LIST] = () => refuse(400);
  await openView(
    <FeedbackDialogProvider>
      <InboxPopover />
    </FeedbackDialogProvider>,
    { user: {} },
  );
  await userEvent.click(bell);
  await expect.element(page.getByText("Failed to load notifications")).toBeVisible();
  service.answers[LIST] = answer;
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(page.getByText("Newer")).toBeVisible();
});

test("addresses and unknown parts are read as they are, people as mentions", () => {
  const parts = [
    { type: "text", plain_text: "KORVELNOTIFICATIONPLAINTEXTPART1END", text: "**Hi** " },
    { type: "email_reference", plain_text: "a_b_c@x.example" },
    { type: "user_reference", plain_text: "Ana", user_id: "user_ana", fallback_label: "Ana" },
    { type: "user_reference", plain_text: "Ben", user_id: "user_ben" },
  ];
  const { markdown, plainTextByPlaceholder } = inboxNotificationMarkdown({ parts });
  // The X shows that the collision was noticed, although the colliding plain_text itself isn't
  // part of the markdown.
  expect(markdown).toBe("**Hi** **KORVELNOTIFICATIONPLAINTEXTPART1ENDX**<user:user_ana/Ana>Ben");
  expect([...plainTextByPlaceholder.values()]).toEqual(["a_b_c@x.example"]);
});

test("a summary is one line without markup", () => {
  // The underscore in snake_case stands between letters and stays, while the pair around "so"
  // goes.
  const text = "# Title\n> quoted `code`\n- **bold**, [a link](/x) and snake_case _so_";
  expect(stripMarkdownSummary(text)).toBe("Title quoted code bold, a link and snake_case so");
});

// The first two rows share a link and differ in type, so a known type counts before the link. A
// link to another site falls back to the bell.
test.each([
  ["cursor.agent.finished", "/agents/runs/1", "IconCuteRobot"],
  ["other", "/agents/runs/1", "IconPlay"],
  ["other", "/agents/1", "IconPlayCircle"],
  ["canvas.permission.granted", null, "IconNotepad"],
  ["other", "https://elsewhere.example/m/1", "IconBell2"],
])("%s with the link %s shows %s", (type, link, icon) => {
  expect(inboxNotificationIcon({ type, link })).toBe(icon);
});
