/*
 * Checks how a proposed change appears in the chat: as a line with buttons, as a notice, or as a
 * full card. Most tests draw `ChatActionItem` against a fake service and follow its requests, the
 * focus or the router's address. The last one works on an editor directly and checks which card of
 * a document is drawn.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ActionItem, Canvas } from "@/api/types";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import { CanvasTextContext } from "@/client/chat/panel/cards/canvas-text-context";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { fakeService } from "@/client/testing/fake-service";
import { openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { buildActionItemNode } from "@/shared/action-items/cards/build-action-item";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import { ChatActionItem } from "./chat-action-item";

/**
 * Has no `result`, so it counts as undecided and gets Reject and Accept.
 */
const ITEM: ActionItem = {
  id: "item_1",
  title: "Test the microphones",
  action: { type: "issue_create", title: "Test the microphones" },
};
const IN_CHAT: ActionItem = { ...ITEM, display_location: "chat" };
const INLINE = { inline_chat_change_proposals: true };

// Without an organisation there is no shared document.
const CANVAS: Canvas = { id: "memo_1", type: "detailed", current_permission_level: "editor" };

/**
 * Each option has its own default, so a test names just what differs; `{}` gives an editor's
 * canvas with inline proposals on.
 */
const open = (
  actionItem: ActionItem | undefined,
  { canvas = CANVAS, isStale = false, features = INLINE } = {},
) =>
  openView(
    <ChatActionItem canvas={canvas} actionItem={actionItem} isStale={isStale} usePerItemRooms={false} />,
    { user: {}, features },
  );

test("a change is accepted on its line where no card is open, with what the service knows of it", async () => {
  const accepted = { ...ITEM, result: { status: "accepted" } };
  // The service's title differs on purpose from the one in `ITEM`, to show which of the two is
  // sent on.
  const service = fakeService({
    "GET /canvas/memo_1/action_items": { data: { action_items: [{ ...ITEM, title: "As others left it" }] } },
    "POST /canvas/memo_1/action_items/accept": { data: { action_item: accepted } },
  });
  await open(ITEM);
  await userEvent.click(page.getByRole("button", { name: "Accept" }));
  // The click doesn't wait for the work it starts, so the requests are polled for: first the GET,
  // then the POST.
  await expect.poll(() => service.requests.length).toBe(2);
  // Index 1 is the POST. It carries the title from the GET's answer, not the one the view was
  // opened with.
  expect(await service.requests[1]?.json()).toMatchObject({ id: "item_1", title: "As others left it" });
  // The item passed in is unchanged, so Accept is still there; being enabled shows that the chip
  // is no longer busy.
  await expect.element(page.getByRole("button", { name: "Accept" })).toBeEnabled();
});

test("whoever decides by the keys goes on where the decision can be undone", async () => {
  fakeService({
    "GET /canvas/memo_1/action_items": { data: { action_items: [ITEM] } },
    "POST /canvas/memo_1/action_items/reject": { data: { action_item: ITEM } },
  });
  const { rerender } = await open(ITEM);
  const reject = page.getByRole("button", { name: "Reject" });
  reject.element().focus();
  await userEvent.keyboard("{Enter}");
  // The answer alone changes no props, so the same button comes back and must have kept its focus
  // while it was disabled.
  await expect.element(reject).toBeEnabled();
  await expect.element(reject).toHaveFocus();
  const rejected: ActionItem = { ...ITEM, result: { status: "rejected" } };
  // Passing the rejected item replaces both buttons with Undo. The pressed one is gone, and the
  // focus has to move to its successor.
  await rerender(<ChatActionItem canvas={CANVAS} actionItem={rejected} usePerItemRooms={false} />);
  await expect.element(page.getByRole("button", { name: "Undo" })).toHaveFocus();
});

test.each([
  ["was removed", undefined, {}, "The referenced action item was deleted"],
  ["comes again below", IN_CHAT, { isStale: true }, "Updated below ↓"],
  [
    "stands in a canvas that is only read",
    ITEM,
    { canvas: { ...CANVAS, current_permission_level: "viewer" } as Canvas },
    "Test the microphones",
  ],
])("a change that %s can't be decided on", async (_, item, options, text) => {
  await open(item, options);
  await expect.element(page.getByText(text)).toBeVisible();
  // Reads the page once without retrying, so it has to follow the wait for the text. Before
  // anything is drawn, the empty list would prove nothing.
  expect(page.getByRole("button", { name: /Accept|Reject|Undo/ }).elements()).toEqual([]);
});

test.each([
  ["beside the chat", false, 1],
  // The link that is followed opens it there: asked for besides, it would open twice.
  ["in another window", true, 0],
])("a change leads to its card in a text that opens %s", async (_, opensElsewhere, times) => {
  fakeService();
  const onToggleCanvas = vi.fn();
  const { router } = await openView(
    <CanvasTextContext value={{ canvasNotVisible: true, opensElsewhere, onToggleCanvas }}>
      <ChatActionItem canvas={CANVAS} actionItem={ITEM} usePerItemRooms={false} />
    </CanvasTextContext>,
    { user: {}, features: INLINE },
  );
  // The title lies inside the chip's own open button, beside the decision buttons.
  await page.getByText("Test the microphones").click();
  await expect.poll(() => router.state.location.hash).toBe("action-item-item_1");
  // Counted after the address has changed: the chip toggles the canvas before it opens the item,
  // so a call would have been made by now.
  expect(onToggleCanvas).toHaveBeenCalledTimes(times);
});

test("a change that belongs to the talk is there as its card", async () => {
  fakeService();
  const { rerender } = await open(IN_CHAT);
  await expect.element(page.getByText("Create issue")).toBeVisible();
  // The same change without `display_location: "chat"`, so it turns from a card into a line.
  await rerender(<ChatActionItem canvas={CANVAS} actionItem={ITEM} usePerItemRooms={false} />);
  await expect.element(page.getByRole("button", { name: "Reject" })).toBeVisible();
});

test("of a document of many changes one card is drawn, also when others come before it", () => {
  const cardExtensions = createCardExtensions({ handleAction: () => {}, inlineActionItemId: "item_1" });
  const editor = openEditor({
    extensions: createActionItemsEditorExtensions({ cardExtensions }),
    content: null,
  });
  // Replaces the first `size` positions of the document with a card; a size of 0 replaces nothing
  // and puts the card in front.
  const insert = (item: ActionItem, size: number) => {
    const { state, view } = editor;
    const { tr } = state;
    // As the shared document does it: nobody types a card.
    view.dispatch(
      tr
        .replaceWith(0, size, buildActionItemNode(state.schema, item))
        .setMeta(actionItemAttrChangeMeta, true),
    );
  };
  const drawn = () => [...editor.view.dom.querySelectorAll(".zr_action_item")].map(({ id }) => id);
  // The full size clears what the empty editor began with, so that the count below is of cards
  // alone.
  insert(ITEM, editor.state.doc.content.size);
  // Each goes in at the start, which leaves the order item_3, item_2, item_1 and moves the drawn
  // card twice.
  for (const id of ["item_2", "item_3"]) insert({ ...ITEM, id }, 0);
  expect(editor.state.doc.childCount).toBe(3);
  // The document holds three cards, yet only the one named by `inlineActionItemId` has an element.
  expect(drawn()).toEqual(["action-item-item_1"]);
});
