/*
 * Checks in a real browser how the document scroller treats the empty space beside the action item
 * cards. A click whose press began on the text must leave the focus alone, while a whole click in
 * that space puts the caret into a card's editor.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { currentActionItemsEditors } from "@/client/editor/canvas-editor/current-editors";
import { openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { CanvasDocumentScroller } from "./canvas-document-scroller";
import { CARDS_SLOT } from "./card-beside";

test("a selection that ends beside the cards stays, and a click there writes on", async () => {
  const editor = openEditor({ content: "Card" });
  currentActionItemsEditors.set("memo_1/one", editor);
  await openView(
    <CanvasDocumentScroller canvasId="memo_1" isShown isCurrentChatLoading={false}>
      <section data-slot={CARDS_SLOT} aria-label="Cards" style={{ height: 200 }}>
        <p>Text</p>
      </section>
    </CanvasDocumentScroller>,
  );
  const beside = page.getByRole("region", { name: "Cards" });
  const text = page.getByText("Text").element();
  // The browser tells of a click where the press and its end have their nearest frame in common.
  text.dispatchEvent(new MouseEvent("mousedown", { bubbles: true }));
  beside.element().dispatchEvent(new MouseEvent("click", { bubbles: true, clientY: 100 }));
  expect(editor.isFocused).toBe(false);
  // At y 150 the pointer is below the single line of text, so press and click both land on the
  // section itself.
  await userEvent.click(beside, { position: { x: 300, y: 150 } });
  await expect.poll(() => editor.isFocused).toBe(true);
  // The map outlives this test, so the entry is taken out again.
  currentActionItemsEditors.set("memo_1/one", null);
});
