/*
 * Plays a service and a colleague's window as two Yjs documents that are synced by hand. Letters
 * typed in the window reach the service, which then rewrites the card as accepted; once that comes
 * back, the window must show exactly the accepted card's text.
 */
import { Collaboration } from "@tiptap/extension-collaboration";
import { prosemirrorToYXmlFragment, updateYFragment } from "@tiptap/y-tiptap";
import { expect, test } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate, type XmlElement } from "yjs";
import type { ActionItem } from "@/api/types";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import { steadyCaret } from "@/client/editor/collaboration/carets/steady-caret";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { openEditor } from "@/client/testing/open-editor";
import { buildActionItemNode } from "@/shared/action-items/cards/build-action-item";
import { actionItemsSchema as schema } from "@/shared/document/schema/document-schema";

const OPEN: ActionItem = {
  id: "one",
  action: { type: "github_issue_create", repo: "northwind/website", title: "Say when", description: "Soon" },
};
const user = { id: "ben", email: "ben.okafor@northwind.example" };
const ACCEPTED: ActionItem = {
  ...OPEN,
  result: { status: "accepted", user, acted_at: "2027-01-02T09:00:00Z" },
};

test("letters typed while a colleague accepts the change stand in none of the card's other words", () => {
  const [service, mine] = [new Doc(), new Doc()];
  const cards = service.getXmlFragment("default");
  prosemirrorToYXmlFragment(schema.node("doc", null, [buildActionItemNode(schema, OPEN)]), cards);
  // The window takes over the service's state instead of building the card itself: two cards built
  // apart would both stand in the merged document.
  applyUpdate(mine, encodeStateAsUpdate(service));
  const editor = openEditor({
    extensions: [
      ...createActionItemsEditorExtensions({
        disableUndoRedo: true,
        allowTableHeaderCells: true,
        cardExtensions: createCardExtensions({ handleAction: () => {} }),
      }),
      Collaboration.configure({ document: mine }),
      steadyCaret.configure({ getSeen: () => new Map([[mine.clientID, 0]]) }),
    ],
  });
  // Becomes the position right behind the description: a text of four letters at 20 ends at 24.
  let end = 0;
  editor.state.doc.descendants((node, position) => {
    if (node.text === "Soon") end = position + node.nodeSize;
  });
  editor.commands.setTextSelection(end);
  // One transaction per letter, as in real typing.
  for (const letter of " northwijk") editor.view.dispatch(editor.state.tr.insertText(letter));
  applyUpdate(service, encodeStateAsUpdate(mine));

  const accepted = buildActionItemNode(schema, ACCEPTED);
  // Changes the existing element into the accepted card by its differences, so both documents go
  // on sharing it.
  updateYFragment(service, cards.get(0) as XmlElement, accepted, { mapping: new Map(), isOMark: new Map() });
  applyUpdate(mine, encodeStateAsUpdate(service), "service");
  // Compares the whole document's text, so a letter left in a label or button fails as well.
  expect(editor.state.doc.textContent).toBe(accepted.textContent);
});
