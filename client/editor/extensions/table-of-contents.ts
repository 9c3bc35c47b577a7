/*
 * Keeps two things in step with a document's headings: the anchors on them and a list in the
 * editor's storage. When the editor is created, the list is read, after missing anchors are added
 * if it can be edited. From then on a plugin appends missing anchors to edits made here, and the
 * transaction handler reads the list anew. Both first check whether the changed stretch holds a
 * heading, before or after the edit.
 */
import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { type ContentsItem, contentsItems } from "@/shared/document/schema/contents";
import { headingAnchors, missingAnchors } from "@/shared/document/schema/headings";
import { changedRange } from "./changed-range";
import { isFromSharedDocument } from "./collaboration-origin";

interface TableOfContentsStorage {
  content: readonly ContentsItem[];
}

declare module "@tiptap/core" {
  interface Storage {
    tableOfContents: TableOfContentsStorage;
  }
}

/** Gives headings their anchors and keeps the list of them. */
export const tableOfContents = Extension.create<object, TableOfContentsStorage>({
  name: "tableOfContents",
  addExtensions: () => [headingAnchors],
  addStorage: () => ({ content: [] }),
  onCreate() {
    const { state, view, isEditable } = this.editor;
    if (isEditable) {
      const transaction = withAnchors(state.tr);
      // Kept out of the undo history, or an undo could take the anchors away rather than an edit.
      if (transaction.docChanged) view.dispatch(transaction.setMeta("addToHistory", false));
    }
    // Read from the editor again: after the dispatch, `state` still holds the document without the
    // new anchors.
    this.storage.content = contentsItems(this.editor.state.doc);
  },
  onTransaction({ transaction }) {
    const { doc } = this.editor.state;
    if (transaction.before === doc || !touchesHeadings(transaction.before, doc)) return;
    const content = contentsItems(doc);
    // Who shows the list needn't draw it again for each letter of the text.
    if (!areSame(content, this.storage.content)) this.storage.content = content;
  },
  addProseMirrorPlugins() {
    return [
      new Plugin({
        key: new PluginKey("headingAnchors"),
        // Who brings a heading in gives it its anchor. If everybody in the document did, the anchors would change
        // with each reader.
        appendTransaction: (transactions, before, state) => {
          const isOwnChange = transactions.some(
            (transaction) => transaction.docChanged && !isFromSharedDocument(transaction),
          );
          // While an input method composes a word, changing the heading's node could redraw it and
          // break the composition off.
          if (!isOwnChange || this.editor.view.composing || !touchesHeadings(before.doc, state.doc))
            return null;
          const transaction = withAnchors(state.tr);
          return transaction.docChanged ? transaction : null;
        },
      }),
    ];
  },
});

/** Most edits are made elsewhere, and a long document has many headings to go through. */
function touchesHeadings(before: Node, after: Node): boolean {
  const change = changedRange(before, after);
  if (!change) return false;
  // A deleted heading is found only in the old document, an added one only in the new.
  return hasHeading(before, change.from, change.oldTo) || hasHeading(after, change.from, change.to);
}

function hasHeading(document: Node, from: number, to: number): boolean {
  let isFound = false;
  document.nodesBetween(from, to, ({ type, isTextblock }) => {
    isFound ||= type.name === "heading";
    // False keeps the walk out of a node's children. A textblock holds only inline content, so no
    // heading can be inside it.
    return !isFound && !isTextblock;
  });
  return isFound;
}

function areSame(items: readonly ContentsItem[], others: readonly ContentsItem[]): boolean {
  if (items.length !== others.length) return false;
  return items.every(({ id, level, textContent }, index) => {
    const other = others[index];
    return id === other?.id && level === other.level && textContent === other.textContent;
  });
}

function withAnchors(transaction: Transaction): Transaction {
  // Setting an attribute changes no node's size, so the positions found before the first change
  // hold to the end of the loop.
  for (const { position, id } of missingAnchors(transaction.doc, () => crypto.randomUUID())) {
    transaction.setNodeAttribute(position, "id", id).setNodeAttribute(position, "data-toc-id", id);
  }
  return transaction;
}
