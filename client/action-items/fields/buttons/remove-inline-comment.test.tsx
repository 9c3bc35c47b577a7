/*
 * Runs the removal of inline comments in a real browser editor, with one review card that holds
 * three comments. It types into the message first, then removes one comment by mouse and the
 * others by keyboard. Each step relies on the focus the step before left behind, so their order
 * matters.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ActionItem } from "@/api/types";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { parseActionItemsMarkdown, serializeActionItems } from "@/shared/action-items/action-item-markdown";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

const comment = (path: string) => ({ path, line: 4, side: "RIGHT", comment: `About ${path}` });
const review: ActionItem = {
  id: "review",
  action: {
    type: "github_pull_request_review",
    review_message: "Good",
    review_status: "COMMENT",
    inline_comments: ["a.ts", "b.ts", "c.ts"].map(comment),
  },
};

test("comments are removed from a review one after the other, and what was written in it stays", async () => {
  const editor = openEditor({
    extensions: createActionItemsEditorExtensions({
      cardExtensions: createCardExtensions({ handleAction: vi.fn() }),
    }),
    content: serializeActionItems([review]),
  });
  // Reads the action back from the editor's markdown, so the checks cover what would be saved and
  // not only what is drawn.
  const action = () => parseActionItemsMarkdown(getEditorMarkdown(editor))[0]?.action;
  // Four characters on is the end of "Good", where the typing goes on.
  await focusEditor(editor, editor.view.posAtDOM(page.getByText("Good").element(), 0) + 4);
  await userEvent.keyboard(" work");
  // Counted from 0, so this is the button of b.ts.
  await userEvent.click(page.getByRole("button", { name: "Remove comment" }).nth(1));
  const written = { ...review.action, review_message: "Good work" };
  expect(action()).toEqual({ ...written, inline_comments: ["a.ts", "c.ts"].map(comment) });

  // The focus is now on the second button again, which belongs to c.ts.
  await userEvent.keyboard("{Enter}");
  expect(action()).toEqual({ ...written, inline_comments: [comment("a.ts")] });
  // No second button was left, so the focus went to the last one, that of a.ts.
  await userEvent.keyboard("{Enter}");
  expect(action()).toEqual({ ...written, inline_comments: [] });
});
