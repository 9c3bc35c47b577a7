import { Extension } from "@tiptap/core";
import { Fragment, type Node } from "@tiptap/pm/model";
import type { Transaction } from "@tiptap/pm/state";
import { yUndoPluginKey } from "@tiptap/y-tiptap";
import { alignLists } from "./align-lists";
import { readStoredText } from "./stored-text";

declare module "@tiptap/core" {
  interface Commands<ReturnType> {
    restoreDocument: {
      /**
       * Lets the text read as in a stored state of the document. It is an edit like any other: only blocks that differ
       * change, and one undo takes it back. Throws when the state can't be read.
       */
      restoreDocument: (state: string) => ReturnType;
    };
  }
}

export const restoreDocument = Extension.create({
  name: "restoreDocument",
  addCommands: () => ({
    restoreDocument:
      (stored) =>
      ({ editor, state, tr, dispatch }) => {
        if (!editor.isEditable) return false;
        const text = readStoredText(editor.schema, stored);
        if (!dispatch) return true;
        replaceChangedBlocks(tr, text);
        // Neither what was typed just before nor what comes right after is undone with it.
        const undoManager = yUndoPluginKey.getState(state)?.undoManager;
        undoManager?.stopCapturing();
        queueMicrotask(() => undoManager?.stopCapturing());
        return true;
      },
  }),
});

function replaceChangedBlocks(tr: Transaction, text: Node): void {
  const changes: { from: number; to: number; blocks: Node[] }[] = [];
  let place = 0;
  for (const { type, element } of alignLists(tr.doc.children, text.children, exactKey)) {
    if (type === "unchanged") {
      place += element.nodeSize;
      continue;
    }
    let change = changes.at(-1);
    if (change?.to !== place) {
      change = { from: place, to: place, blocks: [] };
      changes.push(change);
    }
    if (type === "added") change.blocks.push(element);
    else {
      place += element.nodeSize;
      change.to = place;
    }
  }
  // From the end, so that the places before it stay right.
  for (const { from, to, blocks } of changes.reverse()) tr.replaceWith(from, to, Fragment.from(blocks));
}

const exactKey = (block: Node) => JSON.stringify(block);
