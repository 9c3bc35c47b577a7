/*
 * Draws the badge in a real browser page and checks it by what a person could find there: roles,
 * names, focus and the address. The tests cover a single automation, several of them, and the
 * decorative variant with and without one. Since the card opens and closes with a delay of its
 * own, its links are polled for.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openView } from "@/client/testing/open-view";
import { AttachedAutomationsBadge } from "./attached-automations-badge";

const DIGEST = { id: "memo_digest", name: "Launch digest" };
/**
 * Only this one names a chat; the other shows what stands in for a missing title.
 */
const ANSWERS = { id: "memo_answers", name: "Answers", target_chat_title: "Support" };

/**
 * Name and chat are separate elements, but `textContent` joins them without a space: "Answers" and
 * "Support" become "AnswersSupport".
 */
const lines = () =>
  page
    .getByRole("link")
    .elements()
    .map((link) => link.textContent);

test("a canvas leads to the automation that works on it, with mouse and keys", async () => {
  const { address } = await openView(<AttachedAutomationsBadge canvas={{ attached_agents: [DIGEST] }} />);
  const badge = page.getByRole("button", { name: "View Attached Automation Launch digest" });
  await userEvent.hover(badge);
  await expect.poll(lines).toEqual(["Launch digest"]);
  await userEvent.keyboard("{Escape}");
  // The card has to be gone before the keys take their turn, so that Enter opens it anew instead
  // of meeting the one that hovering opened.
  await expect.poll(lines).toEqual([]);
  badge.element().focus();
  await userEvent.keyboard("{Enter}");
  // Opened by key, the card moves the focus to its first link, so a second Enter follows it.
  await expect.element(page.getByRole("link", { name: "Launch digest" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.poll(address).toBe("/agents/memo_digest");
});

test("of several automations each says in which chat it reports", async () => {
  await openView(<AttachedAutomationsBadge canvas={{ attached_agents: [DIGEST, ANSWERS] }} />);
  await userEvent.hover(page.getByRole("button", { name: "View 2 Attached Automations" }));
  await expect.poll(lines).toEqual(["Launch digestChat", "AnswersSupport"]);
});

test("in a list it is a picture, and nothing where no automation is at work", async () => {
  const badge = (automations: (typeof DIGEST)[]) => (
    <AttachedAutomationsBadge canvas={{ attached_agents: automations }} variant="decorative" />
  );
  const { rerender } = await openView(badge([DIGEST]));
  await expect.element(page.getByRole("img", { name: "Attached Automation Launch digest" })).toBeVisible();
  await rerender(badge([]));
  // `query()` gives null for a missing element, where `element()` would throw.
  await expect.poll(() => page.getByRole("img").query()).toBeNull();
});
