/*
 * Checks, in a rendered provider, which attachments a composer holds while text is selected in its
 * canvas or pictures upload for file comments. The first two tests put an editor into the shared
 * store under the canvas id of the provider, select something and read the attachments back. The
 * third holds the upload answers open, so that a comment can be changed or cancelled in between.
 * State changes run inside act, so the next expectation sees the render they caused.
 */
import type { Editor } from "@tiptap/core";
import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { useComposerAttachments } from "@/client/core/chat/composer-attachments-context";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { fakeService } from "@/client/testing/fake-service";
import { openEditor } from "@/client/testing/open-editor";
import { ComposerAttachmentsProvider } from "./composer-attachments-provider";

/**
 * The canvas id here must equal the one the tests hand to currentContentEditors, or no selection
 * would reach the provider. The composer is returned as a function because result.current is
 * replaced on a new render, and a kept value would show old attachments.
 */
async function openComposer() {
  const { result, act } = await renderHook(() => useComposerAttachments(), {
    wrapper: ({ children }) => (
      <ComposerAttachmentsProvider canvasId="memo_1" canvasAnnotationsEnabled>
        {children}
      </ComposerAttachmentsProvider>
    ),
  });
  return { composer: () => result.current, act };
}

/** Selects from the beginning of one word to the end of another. */
function select(editor: Editor, first: string, last = first): void {
  // Nodes without text count as no match. A text node "One two" at position 1 gives 1 + 4 = 5 for
  // "two". The walk goes on after a match, so the last node with the word wins, and a word that is
  // nowhere gives 0.
  const placeOf = (word: string) => {
    let place = 0;
    editor.state.doc.descendants((node, position) => {
      const offset = node.text?.indexOf(word) ?? -1;
      if (offset >= 0) place = position + offset;
    });
    return place;
  };
  editor.commands.setTextSelection({ from: placeOf(first), to: placeOf(last) + last.length });
}

test("a passage selected in the canvas goes with the message once the pointer lets go of it", async () => {
  const editor = openEditor({ content: "One two\n\nthree" });
  const { composer, act } = await openComposer();
  // An attachment without a target would show up as false, so an empty list means that there are
  // no attachments at all.
  const selected = () => composer().attachments.map((one) => "target" in one && one.target.selected_text);
  await act(() => currentContentEditors.set("memo_1", editor));

  await act(() => {
    editor.view.dom.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
    select(editor, "two", "three");
  });
  expect(selected()).toEqual([]);
  // The release is sent to the window, not to the editor, as a drag may end outside the text.
  await act(() => window.dispatchEvent(new PointerEvent("pointerup")));
  expect(selected()).toEqual(["two\nthree"]);

  // No pointer is down now, so the selection counts at once.
  await act(() => select(editor, "One"));
  expect(selected()).toEqual(["One"]);
  // Read before the deletion, which is expected to shrink the selection to a caret at its old end.
  const { to } = editor.state.selection;
  await act(() => composer().attachments.forEach(composer().deleteAttachment));
  expect(selected()).toEqual([]);
  expect(editor.state.selection).toMatchObject({ from: to, to });

  // 9000 characters exceed the 8000 that a passage may keep, so the text is cut and marked as
  // truncated.
  await act(() => editor.commands.insertContent("x".repeat(9000)));
  await act(() => editor.commands.selectAll());
  expect(composer().attachments).toMatchObject([{ target: { selected_text_truncated: true } }]);
  expect(selected()[0]).toHaveLength(8000);
  await act(() => currentContentEditors.set("memo_1", null));
  expect(selected()).toEqual([]);
});

test("each selected cell of a table goes with the message, and none between them", async () => {
  const editor = openEditor({ content: "| a | b |\n| --- | --- |\n| c | d |" });
  const { composer, act } = await openComposer();
  await act(() => currentContentEditors.set("memo_1", editor));
  const cells: number[] = [];
  // Positions come in document order, which is a, b, c, d for this table.
  editor.state.doc.descendants(({ type }, position) => {
    if (type.name.startsWith("tableCell") || type.name === "tableHeader") cells.push(position);
  });
  // Takes the first and the third cell, a and c, which form the left column. In the document b
  // lies between them, so a plain range from one to the other would wrongly include it.
  const [anchorCell = 0, , headCell = 0] = cells;
  await act(() => editor.commands.setCellSelection({ anchorCell, headCell }));
  expect(composer().attachments).toMatchObject([{ target: { selected_text: "a\nc" } }]);
  // The store outlives the test, and the next one opens a composer for the same canvas id.
  await act(() => currentContentEditors.set("memo_1", null));
});

test("a comment rewritten while its picture uploads keeps its new words; a cancelled one stays away", async () => {
  // Collects the resolvers of the completion requests, so both uploads stay unfinished until the
  // test answers them.
  const pending: ((answer: Response) => void)[] = [];
  fakeService({
    "POST /files/upload/start": { data: { session_url: "data:,", file: { id: "file_2" } } },
    "POST /files/upload/complete": () => new Promise<Response>((resolve) => pending.push(resolve)),
  });
  const { composer, act } = await openComposer();
  const comment = {
    fileId: "file_1",
    fileName: "a.pdf",
    fileContentType: "application/pdf",
    body: "First",
    target: { type: "pdf_point", page_number: 1 },
    screenshotFile: new File(["x"], "x.png"),
  };
  await act(() => composer().addFileAnnotationAttachment(comment));
  await act(() => composer().addFileAnnotationAttachment({ ...comment, body: "Second" }));
  // Both requests must have arrived, or the loop that answers them would miss the later one.
  await expect.poll(() => pending.length).toBe(2);

  const [first, second] = composer().fileAnnotationAttachments;
  await act(() => {
    if (first) composer().updateFileAnnotationAttachmentBody(first, "Rewritten");
    if (second?.uploading) composer().cancelUpload(second.tempId);
  });
  // The cancelled upload is answered too, to show that a late success doesn't bring its comment
  // back. The match below also fails if a second attachment is left.
  for (const answer of pending) answer(Response.json({ data: { signed_url: "/x.png" } }));
  await expect
    .poll(() => composer().attachments)
    .toMatchObject([{ body: "Rewritten", screenshotFileId: "file_2", screenshotSignedUrl: "/x.png" }]);
});
