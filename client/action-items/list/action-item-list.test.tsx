/*
 * Runs the list of cards in a real browser against a fake service. It checks that each item gets a
 * card in the given order, that typing in one reports the changed item under its id, and that
 * emptying an editor reports null.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ActionItem, Canvas } from "@/api/types";
import {
  actionItemsEditorKey,
  currentActionItemsEditors,
} from "@/client/editor/canvas-editor/current-editors";
import { useEditorFeatures } from "@/client/editor/canvas-editor/editor-features";
import { useEditorCanvasApi } from "@/client/editor/canvas-editor/use-editor-canvas-api";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { ActionItemList } from "./action-item-list";
import { createCardExtensions } from "./card-extensions";

const CANVAS: Canvas = { id: "memo_1", organization_id: "org_1", current_permission_level: "editor" };
/**
 * Five items are more than the list draws at first, so the last two also test the cards that
 * follow later.
 */
const ITEMS = ["One", "Two", "Three", "Four", "Five"].map(
  (name): ActionItem => ({ id: name, action: { type: "agent_upsert", name } }),
);
const cardExtensions = createCardExtensions({ handleAction: vi.fn() });

function List({ onUpdate }: { readonly onUpdate: (id: string, item: ActionItem | null) => void }) {
  const canvasApi = useEditorCanvasApi(CANVAS);
  const editorFeatures = useEditorFeatures();
  return (
    <ActionItemList
      actionItems={ITEMS}
      editorProps={{
        canvas: CANVAS,
        user: null,
        markdownEngine: "legacy",
        canvasApi,
        editorFeatures,
        cardExtensions,
      }}
      onActionItemUpdate={onUpdate}
    />
  );
}

test("each change has a card of its own, in order, and tells of its edits and its end", async () => {
  fakeService();
  const onUpdate = vi.fn();
  await openView(<List onUpdate={onUpdate} />, { user: {} });
  // Reads the texts afresh at each call, which lets the poll below wait until the late cards are
  // there.
  const cards = () =>
    [...document.querySelectorAll(".zr_action_item .zr_text")].map((each) => each.textContent);
  await expect.poll(cards).toEqual(ITEMS.map(({ id }) => id));

  await userEvent.click(page.getByText("Four"));
  await userEvent.keyboard("{End}th");
  // Only the name may differ: "Four" with "th" typed at its end.
  const edited = { ...ITEMS[3], action: { type: "agent_upsert", name: "Fourth" } };
  await vi.waitFor(() => expect(onUpdate).toHaveBeenLastCalledWith("Four", edited));

  // Passing true makes the clearing send an update, without which the list would hear nothing.
  currentActionItemsEditors.get(actionItemsEditorKey(CANVAS.id, "Two"))?.commands.clearContent(true);
  await vi.waitFor(() => expect(onUpdate).toHaveBeenLastCalledWith("Two", null));
});
