/*
 * Tries the hover menu on real cards in a browser, with pointer and keys. `openCards` sets up an
 * editor and the menu for the given items, and each test then brings a card under the pointer or
 * into focus and works with the one menu that appears. Results are read from the document's card
 * ids, the calls to `onAsk` and the chat event, or from where focus ends up.
 */
import type { Editor } from "@tiptap/core";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ActionItem } from "@/api/types";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import { appEvents } from "@/client/core/api/app-events";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { serializeActionItems } from "@/shared/action-items/action-item-markdown";
import { HOUR_MS } from "@/shared/durations";
import { ActionItemFloatingMenu } from "./action-item-floating-menu";
import { ActionItemHoverMenu } from "./action-item-hover-menu";

/**
 * `more` is spread last, so a test can add a running interaction or a folded state to the same
 * basic item.
 */
const automation = (id: string, more: Partial<ActionItem> = {}): ActionItem => ({
  id,
  action: { type: "agent_upsert", name: `Name of ${id}`, prompt: "Count", enabled: true },
  ...more,
});

async function openCards(...items: readonly ActionItem[]) {
  const cardExtensions = createCardExtensions({ handleAction: vi.fn() });
  const editor: Editor = openEditor({
    extensions: createActionItemsEditorExtensions({ cardExtensions }),
    content: serializeActionItems(items),
  });
  const onAsk = vi.fn();
  await openView(
    <ActionItemFloatingMenu editor={editor}>
      <ActionItemHoverMenu editor={editor} canEdit onAsk={onAsk} />
    </ActionItemFloatingMenu>,
  );
  return { editor, onAsk };
}

/**
 * A locator searches anew at each use, so it finds the menu of whichever card has it at that time.
 */
const menu = page.getByRole("toolbar", { name: "Proposed change" });
const nameOf = (id: string) => page.getByText(`Name of ${id}`);
/**
 * Reads the order and the presence of cards from the document, not from the page.
 */
const idsIn = ({ state }: Editor) => state.doc.children.map(({ attrs }) => attrs.actionItemId);

test("the card under the pointer is handed on as people have changed it", async () => {
  const { onAsk } = await openCards(automation("one"), automation("two"));
  const onChat = vi.fn();
  const endListening = appEvents.on("chat-with-action-item", onChat);
  await userEvent.click(nameOf("two"));
  await userEvent.keyboard("{End}, weekly");
  // The expected item differs from the first one in its name alone, which shows that the menu
  // rebuilds it from the card's fields.
  const changed = {
    ...automation("two"),
    action: { ...automation("two").action, name: "Name of two, weekly" },
  };
  await menu.getByRole("button", { name: "Shorten this" }).click();
  expect(onAsk).toHaveBeenCalledWith(changed, "Shorten this");
  await menu.getByRole("button", { name: "Add to chat" }).click();
  expect(onChat).toHaveBeenCalledWith(changed);
  // The event bus is shared, so the listener must not outlast this test.
  endListening();
});

test("discarding takes the whole card and its menu away, and no other card", async () => {
  const { editor } = await openCards(automation("one"), automation("two"), automation("three"));
  const discard = menu.getByRole("button", { name: "Discard" });
  await userEvent.hover(nameOf("two"));
  await discard.click();
  expect(idsIn(editor)).toEqual(["one", "three"]);
  // The second click of a double one meets the menu of the card that has moved up.
  await userEvent.hover(nameOf("three"));
  await expect.element(discard).toBeVisible();
  // A `detail` of 2 stands for the second click, which must not remove "three".
  discard.element().dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 2 }));
  expect(idsIn(editor)).toEqual(["one", "three"]);
  // Whoever uses the keys goes on in the card beside it.
  discard.element().focus();
  // Enter on a focused button clicks it with a `detail` of 0, which takes the path for keys:
  // "three" goes, and focus lands in "one".
  await userEvent.keyboard("{Enter}");
  expect(idsIn(editor)).toEqual(["one"]);
  expect(document.activeElement?.closest(".zr_action_item")?.id).toBe("action-item-one");
});

test("what is being worked on can't be discarded, unless that has taken too long", async () => {
  const startedAgo = (milliseconds: number): Partial<ActionItem> => {
    // Counted back from the present, so 0 means work that has just begun and `HOUR_MS` work that
    // began an hour ago.
    const started_at = new Date(Date.now() - milliseconds).toISOString();
    return { interaction: { state: "running", operation: "accept", started_at } };
  };
  const { editor } = await openCards(
    automation("new", startedAgo(0)),
    automation("old", startedAgo(HOUR_MS)),
  );
  // The pattern ignores case and fits both labels, "Discard" and the one that says why it can't be
  // done.
  const discard = menu.getByRole("button", { name: /discard/i });
  // A busy card never stands still, as the test's pointer would want it. That one may rest on the other card.
  const canDiscard = (id: string) => {
    // The event is sent straight to the card's element, so no pointer has to move.
    document.getElementById(`action-item-${id}`)?.dispatchEvent(new MouseEvent("mouseenter"));
    // Undefined while there is no menu, so the polls below go on until the button has the state
    // they expect.
    return discard.query()?.matches(":enabled");
  };
  await expect.poll(() => canDiscard("new")).toBe(false);
  await expect.poll(() => canDiscard("old")).toBe(true);
  await discard.click();
  expect(idsIn(editor)).toEqual(["new"]);
});

test("a folded card has no menu", async () => {
  await openCards(automation("one", { is_collapsed: true }), automation("two"));
  // The fallback to the body only satisfies the types, as the lookup may give null.
  await userEvent.hover(document.getElementById("action-item-one") ?? document.body);
  await expect.element(menu).not.toBeInTheDocument();
  await userEvent.hover(nameOf("two"));
  await expect.element(menu).toBeVisible();
});

test("Tab goes through a card, its menu and on to the next card", async () => {
  await openCards(automation("one"), automation("two"));
  const [accept] = page.getByRole("button", { name: "Create automation" }).elements();
  // Skips the first trigger and keeps the second, which belongs to card "two".
  const [, nextCard] = document.querySelectorAll(".collapse-trigger");
  await expect
    .poll(async () => {
      // Presses Tab once per attempt until the accept button has focus, so the test needn't know
      // how many controls come before it.
      await userEvent.tab();
      return document.activeElement;
    })
    .toBe(accept);
  await expect.element(menu).toBeVisible();
  await userEvent.tab();
  await expect.element(menu.getByRole("button", { name: "Expand this" })).toHaveFocus();
  // Going back from the first button of the menu has to return to the card it belongs to.
  await userEvent.tab({ shift: true });
  expect(document.activeElement).toBe(accept);
  // Four presses pass through Expand, Shorten, Add to chat and Discard; the fifth reaches the next
  // card.
  for (let step = 0; step < 5; step++) await userEvent.tab();
  expect(document.activeElement).toBe(nextCard);
});
