/*
 * Runs the button operations of a card in a real browser editor against a faked service, and
 * checks what is sent, what the card shows meanwhile and what can be done afterwards. Each test
 * opens an editor with one mail in it. The service's answer alone doesn't change the editor's node
 * here, so a test that wants to see the finished card has to put the new item in itself.
 */
import type { Editor, Extensions } from "@tiptap/core";
import { Collaboration } from "@tiptap/extension-collaboration";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Doc } from "yjs";
import type { ActionItem } from "@/api/types";
import { findActionItemNodeById } from "@/client/action-items/node/find-action-item";
import type { CanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { Toaster } from "@/client/kit/feedback/toaster";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openEditor } from "@/client/testing/open-editor";
import { buildActionItemNode } from "@/shared/action-items/cards/build-action-item";
import { runActionItemOperation } from "./run-action-item-operation";

const MAIL: ActionItem = {
  id: "item_1",
  action: { type: "gmail_message", to: ["marta@fjord.example"], subject: "Hello", draft: false },
};
const ACCEPTED: ActionItem = { ...MAIL, result: { status: "accepted" } };
/**
 * Drafts are asked for under this path too; the draft flag in the body tells them from mails to be
 * sent.
 */
const ACCEPT = "POST /canvas/memo_1/action_items/accept";

function openItem(userCanEditCanvas = true, extensions: Extensions = createActionItemsEditorExtensions()) {
  const editor = openEditor({ extensions, content: null });
  const canvas = { id: "memo_1", organization_id: "org" };
  // The operation reads the canvas id and the right to edit from here. Without an id it would
  // return before doing anything.
  editor.storage.canvasApi = { canvas, config: { userCanEditCanvas }, api: {} } as unknown as CanvasApi;
  showItem(editor, MAIL);
  return editor;
}

function showItem(editor: Editor, item: ActionItem): void {
  const { tr, doc, schema } = editor.state;
  // Replaces the whole document, so it can open the first item and later stand in for the new copy
  // that follows an answer.
  editor.view.dispatch(tr.replaceWith(0, doc.content.size, buildActionItemNode(schema, item)));
}

const progressOf = (editor: Editor) => findActionItemNodeById(editor, MAIL.id)?.node.attrs.loadingText;

test("a second press sends nothing, and the card is busy until it shows what has become of the change", async () => {
  const service = fakeService({ [ACCEPT]: { data: { action_item: ACCEPTED, refresh_keys: [] } } });
  const editor = openItem();
  // Not awaited: the progress text is set before the first wait, so the second press finds the
  // card busy and returns.
  const first = runActionItemOperation(editor, MAIL.id, "draft");
  await runActionItemOperation(editor, MAIL.id, "reject");
  await first;
  expect(service.asked()).toEqual([ACCEPT]);
  expect(await service.requests[0]?.json()).toMatchObject({ action: { subject: "Hello", draft: true } });
  // The request is over, but the node still holds the item from before, so the progress stays
  // until the update below.
  expect(progressOf(editor)).toBe("Saving as draft...");
  showItem(editor, ACCEPTED);
  expect(progressOf(editor)).toBeNull();
});

test.each([
  [
    "somebody decides at the same moment",
    true,
    () => refuse(409),
    "This change proposal is already being accepted",
  ],
  ["the service fails", true, () => refuse(500, "Linear is away"), "Linear is away"],
  ["somebody may only read", false, () => refuse(500), "You are not allowed to act on this action item"],
])("the card can be used again when %s", async (_, userCanEdit, answer, told) => {
  const service = fakeService({ [ACCEPT]: answer });
  await render(<Toaster />);
  const editor = openItem(userCanEdit);
  await runActionItemOperation(editor, MAIL.id, "accept");
  await expect.element(page.getByText(told)).toBeVisible();
  // Without the right to edit the operation ends before the request, so that row's answer is never
  // used.
  expect(service.asked()).toHaveLength(userCanEdit ? 1 : 0);
  expect(progressOf(editor)).toBeNull();
});

test("a mail without a recipient is refused before anything is locked or asked", async () => {
  const service = fakeService({ [ACCEPT]: { data: { action_item: ACCEPTED } } });
  await render(<Toaster />);
  const editor = openItem();
  showItem(editor, { ...MAIL, action: { ...MAIL.action, to: [] } });
  const steps = vi.fn();
  // Listens only after the mail has been put in. The progress text is written by a transaction, so
  // none at all means that the card was never locked.
  editor.on("transaction", steps);
  await runActionItemOperation(editor, MAIL.id, "accept");
  await expect.element(page.getByText("Choose who gets this e-mail before you send it.")).toBeVisible();
  expect([service.asked(), steps.mock.calls]).toEqual([[], []]);
  // A draft may lack a recipient: what is missing is looked up for "accept" only.
  await runActionItemOperation(editor, MAIL.id, "draft");
  expect(service.asked()).toEqual([ACCEPT]);
});

test("an edit can't be taken back once the change is decided", async () => {
  fakeService({ [ACCEPT]: { data: { action_item: ACCEPTED, refresh_keys: [] } } });
  // Collaboration keeps its own undo in the Yjs undo manager, which is the one that the operation
  // clears, so the editor's usual undo is turned off.
  const editor = openItem(true, [
    ...createActionItemsEditorExtensions({ disableUndoRedo: true }),
    Collaboration.configure({ document: new Doc() }),
  ]);
  // Putting the item in is itself the edit that can be undone. Without this check the test would
  // also pass if nothing had ever been recorded.
  expect(editor.can().undo()).toBe(true);
  await runActionItemOperation(editor, MAIL.id, "accept");
  // Polled, because the clearing waits for a dynamic import that the operation doesn't await.
  await expect.poll(() => editor.can().undo()).toBe(false);
});

test("of the addresses that come with an answer only a sound one opens", async () => {
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  for (const post_accept_trigger_url of ["javascript:alert(1)", "https://example.com/setup"]) {
    fakeService({ [ACCEPT]: { data: { action_item: ACCEPTED, post_accept_trigger_url } } });
    await runActionItemOperation(openItem(), MAIL.id, "accept");
  }
  // Two operations were accepted but one call is left, the one from the second round.
  expect(open.mock.calls.map(([address]) => address)).toEqual(["https://example.com/setup"]);
  open.mockRestore();
});
