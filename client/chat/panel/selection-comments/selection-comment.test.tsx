/*
 * Drives commenting on a passage in a real browser, from the selection through the toolbar and the
 * box to the comments that wait in the composer. Answer feeds the provider's annotations back into
 * the capture and prints them as JSON, so the tests read that state from the page. The last test
 * does without components and checks toTextRange and fromTextRange against each other on detached
 * elements.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ComposerAttachmentsProvider } from "@/client/chat/composer/composer-attachments-provider";
import { useOptionalComposerAttachments } from "@/client/core/chat/composer-attachments-context";
import { ana, openView } from "@/client/testing/open-view";
import { SelectionCommentCapture } from "./selection-comment-capture";
import { fromTextRange, toTextRange } from "./text-range";

const tellMenu = vi.fn();

function Answer({ disabled = false }: { readonly disabled?: boolean }) {
  const annotations = useOptionalComposerAttachments((composer) => composer.chatMessageAnnotationAttachments);
  return (
    <div style={{ lineHeight: "40px" }}>
      <p>An earlier message</p>
      <SelectionCommentCapture
        messageId="m1"
        disabled={disabled}
        annotations={annotations}
        onSelectionMenuOpenChange={tellMenu}
      >
        <p>
          Two of <b>them</b> stand.
        </p>
        <p>The others sit.</p>
      </SelectionCommentCapture>
      <p>Another message</p>
      <output>{JSON.stringify(annotations)}</output>
    </div>
  );
}

/**
 * The first render and each rerender take their tree from here, so React meets the same components
 * and keeps the capture's state when only disabled changes.
 */
const answer = (props: { readonly disabled?: boolean } = {}) => (
  <ComposerAttachmentsProvider canvasId="memo_1" chatMessageAnnotationsEnabled>
    <Answer {...props} />
  </ComposerAttachmentsProvider>
);
const open = () => openView(answer(), { user: ana });

/** As a pointer does it: from the beginning of one text to the end of another. */
function select(first: string, last = first): void {
  const from = page.getByText(first).element();
  const to = page.getByText(last).element();
  // From offset 0 of one element to the child count of the other, the selection takes in the whole
  // contents of both.
  window.getSelection()?.setBaseAndExtent(from, 0, to, to.childNodes.length);
  // A selection set by script brings no mouseup, and the capture reads the selection only after
  // one. The event has to bubble, as the listener is on an element around the text.
  from.dispatchEvent(new MouseEvent("mouseup", { bubbles: true }));
}

const selected = () => window.getSelection()?.toString();
const addToChat = page.getByRole("button", { name: "Add to chat" });
const box = page.getByRole("textbox", { name: "Add a comment..." });
/**
 * An output element has the role "status" by itself. Without annotations it may be empty, which
 * JSON.parse would throw on, hence the empty array.
 */
const waiting = () => JSON.parse(page.getByRole("status").element().textContent || "[]");

// The spy is made once for the file. Without this, a call from an earlier test could count as the
// last one.
beforeEach(() => tellMenu.mockClear());

test("a comment on a passage goes with the next message, and the passage stays marked until then", async () => {
  await open();
  select("them");
  await expect.element(page.getByRole("toolbar", { name: "Selection actions" })).toBeVisible();
  expect(tellMenu).toHaveBeenLastCalledWith(true);
  await userEvent.click(addToChat);
  expect(tellMenu).toHaveBeenLastCalledWith(false);
  await expect.element(box).toHaveFocus();

  // Spaces alone make no comment: the box stays and nothing waits. The filled one loses its outer
  // spaces and arrives as "Who?".
  await userEvent.keyboard("  {Enter}");
  await expect.element(box).toBeVisible();
  expect(waiting()).toEqual([]);
  await userEvent.fill(box, " Who? ");
  await userEvent.keyboard("{Enter}");
  await expect.element(box).not.toBeInTheDocument();
  const target = { message_id: "m1", selected_text: "them", selected_text_truncated: false };
  // The message begins "Two of them stand." The seven characters of "Two of " come before the
  // passage and "them" has four, so it goes from 7 to 11.
  expect(waiting()).toMatchObject([{ body: "Who?", target, textRange: { start: 7, end: 11 } }]);
  const marked = () => [...(CSS.highlights.get("commented-text") ?? [])].map(String);
  expect(marked()).toEqual(["them"]);
});

test("only text of one message can be commented on, and only while the assistant rests", async () => {
  const { rerender } = await open();
  select("them", "Another message");
  select("The others sit.");
  await expect.element(addToChat).toBeVisible();
  // With only its toolbar open, the capture is left over once disabled. It is no longer drawn, and
  // an effect ends it, which clears the selection as well.
  await rerender(answer({ disabled: true }));
  await expect.element(addToChat).not.toBeInTheDocument();
  expect(selected()).toBe("");
});

test("a comment that is being written stays when the assistant begins to work", async () => {
  const { rerender } = await open();
  select("them");
  await userEvent.click(addToChat);
  await userEvent.fill(box, "Who?");
  // A capture counts as left over only while nothing is being written, so the open box outlives
  // this change and its comment can still be sent.
  await rerender(answer({ disabled: true }));
  await expect.element(box).toHaveTextContent("Who?");
  await userEvent.click(box);
  await userEvent.keyboard("{Enter}");
  await expect.poll(waiting).toMatchObject([{ body: "Who?" }]);
});

test("a press elsewhere and Escape let go of the passage, a press for a menu keeps it selected", async () => {
  await open();
  select("them");
  await expect.element(addToChat).toBeVisible();
  // A right press isn't a plain one, so the layer leaves with keepSelection: the toolbar goes, the
  // selection stays.
  await userEvent.click(page.getByText("them"), { button: "right" });
  await expect.element(addToChat).not.toBeInTheDocument();
  expect(selected()).toBe("them");

  select("them");
  await expect.element(addToChat).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(addToChat).not.toBeInTheDocument();
  expect(selected()).toBe("");

  select("them");
  await userEvent.click(addToChat);
  await userEvent.fill(box, "Who?");
  await userEvent.click(page.getByText("An earlier message"));
  await expect.element(box).not.toBeInTheDocument();
  expect(waiting()).toEqual([]);
});

test("a passage is found again after its text was drawn anew", () => {
  const draw = (html: string) => Object.assign(document.createElement("div"), { innerHTML: html });
  const before = draw("<p>a <b>bold</b> word</p>");
  const range = document.createRange();
  range.setStart(before.querySelector("b")?.firstChild as Node, 2);
  range.setEnd(before.querySelector("p")?.lastChild as Node, 3);
  // The passage runs from 4 to 9 in "a bold word". In the new markup, 4 is the start of "ld" and 9
  // is one character into "ord", which gives "ld wo" again. "a b" has only three characters, so
  // the start is never reached and the result is null.
  const passage = toTextRange(before, range);
  expect(String(fromTextRange(draw("<p>a <i>bo</i>ld<span> w</span>ord</p>"), passage))).toBe("ld wo");
  expect(fromTextRange(draw("<p>a b</p>"), passage)).toBeNull();
});
