/*
 * Runs the home feed in a real browser against a fake service, and checks two helpers directly.
 * `item` builds findings, `openFeed` answers the requests and opens the view, and `row` and
 * `headlines` find the list items again by their text. Tests replace single entries of
 * `service.answers` midway to let later requests fail or hang.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { FeedItem } from "@/api/types";
import { feedAccentColor, isKnownFeedIcon } from "@/client/kit/feed-icons/feed-accents";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { HomeFeed } from "./home-feed";
import { mergeClosedFeedItems } from "./merge-closed-feed-items";

const BEN = { id: "ben", full_name: "Ben Okafor" };

/**
 * An open idea that nobody has started, unless `changes` says otherwise; they are spread last and
 * win.
 */
function item(id: string, changes: Partial<FeedItem> = {}): FeedItem {
  const created_at = "2026-12-31T12:00:00Z";
  return {
    id,
    kind: "idea",
    headline: `Finding ${id}`,
    body: "**Why**",
    status: "open",
    created_at,
    ...changes,
  };
}

/**
 * The answers for closing and reopening exist for "b" only and the one for starting for "a" only,
 * so tests have to use those ids for these steps. `above` prints its argument into an output
 * element, where a test can read it.
 */
async function openFeed(items: readonly FeedItem[]) {
  const service = fakeService({
    "GET /feed": { data: items, page_info: { has_next_page: false } },
    "POST /feed/items/b/close": { data: null },
    "POST /feed/items/b/reopen": { data: null },
    "POST /feed/items/a/start": { data: null },
    "POST /canvas/": { data: { id: "memo_1" } },
  });
  const view = await openView(<HomeFeed above={(has) => <output>{String(has)}</output>} />, { user: {} });
  return { ...view, ...service, service };
}

const row = (id: string) => page.getByRole("listitem").filter({ hasText: `Finding ${id}` });
/**
 * Reads the letter after "Finding " from each list item in the order of the page, so the result
 * shows both what is there and where.
 */
const headlines = () =>
  page
    .getByRole("listitem")
    .elements()
    .map(({ textContent }) => textContent?.match(/Finding (\w)/)?.[1]);

test("a closed finding keeps its place until it is brought back or gone", async () => {
  const { service } = await openFeed([item("a"), item("b"), item("c")]);
  // The close button only comes under the pointer, so the row is hovered first.
  await userEvent.hover(row("b"));
  await row("b").getByRole("button", { name: "Close" }).click();
  await expect.element(row("b").getByRole("button", { name: "Undo" })).toBeVisible();
  expect(headlines()).toEqual(["a", "b", "c"]);
  await row("b").getByRole("button", { name: "Undo" }).click();
  await expect.element(row("b").getByRole("button", { name: "Close" })).toBeInTheDocument();

  // From here on closing is refused. The row must then show the reason and fall back to its open
  // state, without an Undo.
  service.answers["POST /feed/items/b/close"] = () => refuse(409, "Somebody started it");
  await userEvent.hover(row("b"));
  await row("b").getByRole("button", { name: "Close" }).click();
  await expect.element(page.getByText("Somebody started it")).toBeVisible();
  await expect.element(row("b").getByRole("button", { name: "Undo" })).not.toBeInTheDocument();
});

test("a closed finding that nobody brings back goes without standing there again", async () => {
  const { service } = await openFeed([item("a"), item("b")]);
  await expect.element(row("b")).toBeVisible();
  // Only the end of the time to undo is waited for, not the time.
  const timers = vi.spyOn(window, "setTimeout");
  // The spy has to be in place before the press, since closing starts the timer. It passes calls
  // through, so the page goes on working.
  await userEvent.hover(row("b"));
  await row("b").getByRole("button", { name: "Close" }).click();
  await expect.element(row("b").getByRole("button", { name: "Undo" })).toBeVisible();
  // Each recorded call is callback and delay. The one with 5000 ms is the time to undo, and its
  // callback is kept to be run by hand.
  const end = timers.mock.calls.find(([, delay]) => delay === 5000)?.[0];
  timers.mockRestore();
  // The service is slow to tell how the feed is now.
  service.answers["GET /feed"] = () => new Promise(() => {});
  // Ends the time to undo at once. The feed request never settles, so "b" can only vanish because
  // it is taken out of what is shown, not because a new list arrived.
  (end as () => void)();
  await expect.poll(headlines).toEqual(["a"]);
});

test("a finding opens with its reasons, and a chat about it begins with it", async () => {
  const { router, asked } = await openFeed([item("a")]);
  await page.getByRole("button", { name: "Finding a" }).click();
  const reasons = page.getByText("Why");
  await expect.element(reasons).toBeVisible();
  // Who selects words to copy them still wants to see them.
  await userEvent.dragAndDrop(reasons, reasons, {
    sourcePosition: { x: 1, y: 8 },
    targetPosition: { x: 20, y: 8 },
  });
  // Makes sure the drag did select something; otherwise the next check would say nothing about
  // selecting.
  expect(getSelection()?.toString()).not.toBe("");
  await expect.element(reasons).toBeVisible();
  await row("a").getByRole("button", { name: "Let's do it" }).click();
  await vi.waitFor(() => expect(router.state.location.pathname).toBe("/m/memo_1"));
  // The finding has to be marked as started before the chat is created, so the order of the two
  // requests is compared.
  expect(asked().indexOf("POST /feed/items/a/start")).toBeLessThan(asked().indexOf("POST /canvas/"));
  expect(router.state.location.state.memoNavigationData?.memo_1).toMatchObject({
    initialLayoutMode: "split",
    initialChatMessage: [{ type: "feed_item" }, { type: "text", text: "Let's do it." }],
  });
});

// "a" is the person's own without a chat, "b" their own with one, "c" was begun by somebody else,
// and "d" is done.
test("what somebody began shows who may do what", async () => {
  await openFeed([
    item("a", { started_by_user: ana }),
    item("b", { started_by_user: ana, started_canvas_id: "memo_1" }),
    item("c", { started_by_user: BEN }),
    item("d", { status: "done", started_canvas_id: "memo_2" }),
  ]);
  // Their own start without a chat can be resumed but not closed; with a chat, as in "b", it is
  // the other way round.
  await expect.element(row("a").getByRole("button", { name: "Let's do it" })).toBeVisible();
  await expect.element(row("a").getByRole("button", { name: "Close" })).not.toBeInTheDocument();
  await expect.element(row("b").getByRole("link", { name: "Started" })).toBeInTheDocument();
  await expect.element(row("b").getByRole("button", { name: "Close" })).toBeInTheDocument();
  // The one button is the headline, which opens the finding: there is neither a close nor a start
  // button for somebody else's.
  expect(row("c").getByRole("button").elements()).toHaveLength(1);
  // "d" is looked for only after this press, which opens the group of finished findings.
  await page.getByRole("button", { name: "Done · 1" }).click();
  await expect.element(row("d").getByRole("link", { name: "Done" })).toBeInTheDocument();
  await expect.element(page.getByText("All clear.")).toBeVisible();
});

test("an empty feed shows nothing and says so", async () => {
  await openFeed([]);
  // The output element has the role "status", and its text is what the feed passed to `above`:
  // false for an empty feed.
  await expect.element(page.getByRole("status")).toHaveTextContent("false");
  await expect.element(page.getByRole("heading", { name: "Feed" })).not.toBeInTheDocument();
});

test("closed findings stand where they were, also behind the end of a shorter list", () => {
  const closed = new Map([
    ["e", { item: item("e"), index: 4 }],
    ["b", { item: item("b"), index: 1 }],
  ]);
  // "b" is in the list already and must not come twice. "e" was at index 4, but the list has only
  // three entries, so it goes to the end. The map names "e" first, so the order must come from the
  // indexes and not from the map.
  expect(mergeClosedFeedItems([item("a"), item("b"), item("c")], closed).map(({ id }) => id)).toEqual([
    "a",
    "b",
    "c",
    "e",
  ]);
});

test("colours and pictures are known by their keys", () => {
  expect(feedAccentColor("abc")).toBe("amber");
  // "toString" stands for names that every object inherits: a lookup that doesn't tell them from
  // its own keys would call it known.
  expect(["all-caught-up", "ab-test", "toString"].map(isKnownFeedIcon)).toEqual([true, true, false]);
});
