/*
 * Tests the parts around a canvas's text in a real browser: attempts to write in a read-only text,
 * large pastes, printing, the mail link and the outline. Components find the open editor in a
 * shared registry under the canvas's id, so tests put an editor there under "memo_1" to stand for
 * the text on show. Toasts, print frames and late-loaded entries appear after a delay, hence the
 * polling.
 */
import { useRef } from "react";
import { afterEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render, renderHook } from "vitest-browser-react";
import type { ActionItem, Canvas } from "@/api/types";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { Toaster } from "@/client/kit/feedback/toaster";
import { fakeService } from "@/client/testing/fake-service";
import { openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { canvasMailLink } from "./canvas-mail";
import { CanvasTableOfContents } from "./canvas-table-of-contents";
import { PASTE_THRESHOLDS } from "./classify-paste";
import { printCanvas } from "./print-canvas";
import { ShareButtons } from "./share-buttons";
import { useEditAttemptDetection } from "./use-edit-attempt-detection";
import { useLargePaste } from "./use-large-paste";

afterEach(() => {
  // The registry outlives a test, so an editor left in it would be taken for the text on show in
  // the next one.
  currentContentEditors.set("memo_1", null);
});

/**
 * Has one place of each sort: a text inside the watched container, a field in it, and a paragraph
 * outside.
 */
function ReadOnlyPage({ onEditAttempt }: { onEditAttempt: () => void }) {
  const container = useRef<HTMLDivElement>(null);
  useEditAttemptDetection({ container, enabled: true, onEditAttempt });
  return (
    <>
      <div ref={container}>
        <div className="ProseMirror">Text</div>
        <input aria-label="Find" />
      </div>
      <p>Beside</p>
    </>
  );
}

// Typing and deleting count as attempts; scrolling, a bare modifier and copying don't. The last
// row types the same letter after a click outside the container, which must count for nothing.
test.each([
  ["Text", "a", 1],
  ["Text", "{Backspace}", 1],
  ["Text", "{PageDown} {Shift}", 0],
  ["Text", "{Control>}c{/Control}", 0],
  ["Beside", "a", 0],
])("after a click on %s, %s counts as %i attempts to write", async (place, keys, attempts) => {
  const onEditAttempt = vi.fn();
  await render(<ReadOnlyPage onEditAttempt={onEditAttempt} />);
  await page.getByText(place).click();
  await userEvent.keyboard(keys);
  expect(onEditAttempt).toHaveBeenCalledTimes(attempts);
});

test("a paste into a text to read is an attempt to write, one into a field isn't", async () => {
  const onEditAttempt = vi.fn();
  await render(<ReadOnlyPage onEditAttempt={onEditAttempt} />);
  await page.getByText("Text").click();
  // The text was clicked last, yet this paste is aimed at the field, so its target has to decide.
  // The second one goes to the body, as no field has taken it.
  page
    .getByLabelText("Find")
    .element()
    .dispatchEvent(new ClipboardEvent("paste", { bubbles: true }));
  expect(onEditAttempt).not.toHaveBeenCalled();
  document.body.dispatchEvent(new ClipboardEvent("paste", { bubbles: true }));
  expect(onEditAttempt).toHaveBeenCalledOnce();
});

/**
 * The attachment already bears the plain name, so the first new file has to be number 2.
 */
const listed: Canvas = {
  id: "memo_1",
  type: "detailed",
  attachments: [
    { id: "1", data: { type: "file", file: { id: "file_1", filename: "Pasted text.txt" } as never } },
  ],
};

test("what is too large for a text becomes a file, each under a name of its own", async () => {
  const added: File[] = [];
  // Records the files and then rejects, so that one test covers both the names and the message
  // about a failure.
  const onAddLibraryFiles = async (files: readonly File[]) => {
    added.push(...files);
    throw new Error("Refused");
  };
  await render(<Toaster />);
  const { result } = await renderHook(() => useLargePaste({ canvas: listed, onAddLibraryFiles }));
  const pasteText = (text: string, html = "") => {
    const data = new DataTransfer();
    data.setData("text/plain", text);
    if (html) data.setData("text/html", html);
    return result.current(data);
  };
  // 150,000 / 5 = 30,000 words of five characters make exactly 150,000, which already counts as
  // large. One character fewer, 149,999, is still a usual paste.
  const long = "word ".repeat(PASTE_THRESHOLDS.textLength / 5);
  expect(pasteText(" ")).toBe(false);
  expect(pasteText(long.slice(1))).toBe(false);
  // Both pastes come before the canvas lists either file, so the second name can't be found from
  // the attachments alone.
  expect([pasteText(long), pasteText(long)]).toEqual([true, true]);
  expect(added.map(({ name }) => name)).toEqual(["Pasted text 2.txt", "Pasted text 3.txt"]);
  expect(await added[0]?.text()).toBe(long);
  await expect.element(page.getByText("Could not add Pasted text 2.txt to Library")).toBeInTheDocument();

  // Markup at its limit with blank text is still taken from the editor, hence true, but leaves
  // nothing to keep: the number of files stays at two.
  expect(pasteText(" ", "x".repeat(PASTE_THRESHOLDS.htmlLength))).toBe(true);
  await expect
    .element(page.getByText("This paste is too large and has no usable plain text."))
    .toBeInTheDocument();
  expect(added).toHaveLength(2);
});

test("a text is printed on a page of its own, in which nothing runs", async () => {
  const print = vi.fn();
  // The observer's callback runs once the frame is in the page and puts a spy in place of its
  // print, so no dialog opens. The document is cloned because the frame is removed afterwards.
  const frames = new MutationObserver(() => {
    const frame = document.querySelector("iframe");
    if (frame?.contentWindow) frame.contentWindow.print = () => print(frame.contentDocument?.cloneNode(true));
  });
  frames.observe(document.body, { childList: true });

  // Without an editor in the registry there is no text to print, and no frame may appear.
  printCanvas("memo_1", "Plan");
  expect(document.querySelector("iframe")).toBeNull();
  const editor = openEditor({ content: "## Costs\n\nFew\n\n![](/missing.png)" });
  currentContentEditors.set("memo_1", editor);
  // Markup in the title has to come out as plain characters, both in the document's title and in
  // the header.
  printCanvas("memo_1", "<b>Plan</b> & more");
  // The sandbox leaves out allow-scripts, so nothing in the printed text can run; allow-modals is
  // what lets the print dialog open.
  expect(document.querySelector("iframe")?.sandbox.value).toBe("allow-same-origin allow-modals");
  await expect.poll(() => print.mock.calls.length).toBe(1);
  const printed = print.mock.calls[0]?.[0] as Document;
  expect(printed.title).toBe("<b>Plan</b> & more");
  expect(printed.querySelector(".print-header")?.textContent).toBe("<b>Plan</b> & more");
  expect(printed.querySelector(".print-content h2")?.textContent).toBe("Costs");
  await expect.poll(() => document.querySelector("iframe")).toBeNull();
  frames.disconnect();
});

test("a letter about a canvas carries its title and address in one piece", () => {
  // Unencoded, the &, ? and % of this title would break up the address. With an empty text the
  // body is the link alone, without blank lines before it.
  const link = new URL(canvasMailLink({ id: "memo_1", title: "Q&A? 100%" }, ""));
  expect([...link.searchParams]).toEqual([
    ["subject", "Q&A? 100%"],
    ["body", expect.stringMatching(/^http\S+\/m\/memo_1$/)],
  ]);
});

test("a letter begins with the text on show, or with what the service has of it", async () => {
  // No editor is registered at first, so the text has to come from the service.
  fakeService({ "GET /canvas/memo_1": { data: { id: "memo_1", content: "From the service" } } });
  await openView(<ShareButtons canvas={{ id: "memo_1" }} />);
  const body = () => {
    const link = page.getByRole("link", { name: "Send as email" }).element() as HTMLAnchorElement;
    return new URL(link.href).searchParams.get("body")?.replaceAll("\r\n", "\n");
  };
  await expect.poll(body).toMatch(/^From the service\n\nhttp/);
  // 13 + 2,000 × 6 = 12,013 characters are far more than a letter holds, so the body has to break
  // off with an ellipsis before the link. Registering the editor must also change a link already
  // rendered.
  currentContentEditors.set("memo_1", openEditor({ content: `## Costs\n\nFew${"\n\nMore".repeat(2000)}` }));
  await expect.poll(body).toMatch(/^## Costs\n\nFew\n\nMore[\s\S]*…\n\nhttp/);
});

test("the outline opens for the keyboard and leads to a heading", async () => {
  // The outline is hidden on narrow screens, so the width has to be set.
  await page.viewport(1000, 600);
  // Sixty short paragraphs after each heading push "Two" out of view, so that only a jump can
  // bring it in.
  const filler = "\n\nx".repeat(60);
  const editor = openEditor({ content: `# One${filler}\n\n## Two${filler}\n\n### Three${filler}` });
  currentContentEditors.set("memo_1", editor);
  await render(<CanvasTableOfContents canvasId="memo_1" />);
  const links = page.getByRole("navigation", { name: "Table of contents" }).getByRole("link");
  await expect.poll(() => links.elements().map((link) => link.textContent)).toEqual(["One", "Two", "Three"]);
  (links.first().element() as HTMLElement).focus();
  await userEvent.keyboard("{ArrowDown}{Enter}");
  await expect.element(page.getByRole("heading", { name: "Two" })).toBeInViewport();

  editor.commands.setContent("Nothing");
  await expect.element(links).toHaveLength(0);
});

test("proposed changes stand in the outline under the headings, and alone too", async () => {
  await page.viewport(1000, 600);
  const editor = openEditor({ content: "# Costs" });
  currentContentEditors.set("memo_1", editor);
  const actionItems = [
    { id: "item_1", action: { type: "create_linear_issue" }, title: "Answer mail" } as ActionItem,
  ];
  await openView(<CanvasTableOfContents canvasId="memo_1" actionItems={actionItems} />);
  const links = page.getByRole("navigation", { name: "Table of contents" }).getByRole("link");
  const lines = () => links.elements().map((link) => link.textContent);
  await expect.poll(lines).toEqual(["Costs", "Answer mail"]);
  (links.first().element() as HTMLElement).focus();
  // The arrow key has to cross from the last heading to the first proposed change, though another
  // component renders it.
  await userEvent.keyboard("{ArrowDown}");
  await expect.element(links.last()).toHaveFocus();
  editor.commands.setContent("Nothing");
  await expect.poll(lines).toEqual(["Answer mail"]);
  // With the headings gone, the proposed change must take over the list's single Tab stop, or the
  // keyboard couldn't reach the outline.
  await expect.element(links).toHaveAttribute("tabindex", "0");
});
