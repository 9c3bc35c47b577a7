import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { showWarningToast } from "@/client/kit/feedback/show-toasts";
import { MOST_BLOCKS } from "@/shared/document/longest-text";
import { isFromSharedDocument } from "./collaboration-origin";

/** Far beyond any text that people write; a paste larger than this would make the document unusable for everybody. */
const LONGEST_DOCUMENT = 5_000_000;

/** Counting blocks takes a while: it is left out where nobody could have added many. */
const FEW = 1000;

/** Refuses edits that make a document too long. What others wrote is always taken in. */
export const lengthLimit = Extension.create({
  name: "lengthLimit",
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey("lengthLimit"),
      filterTransaction: (transaction, state) => {
        if (isFromSharedDocument(transaction)) return true;
        const length = transaction.doc.content.size;
        const growth = length - state.doc.content.size;
        const isTooLong =
          (growth > 0 && length > LONGEST_DOCUMENT) ||
          (growth > FEW && countBlocks(transaction.doc) > MOST_BLOCKS);
        if (isTooLong) showWarningToast("This is too long for a canvas. Put a part of it into another one.");
        return !isTooLong;
      },
    }),
  ],
});

function countBlocks(document: Node): number {
  let count = 0;
  document.descendants(({ isBlock }) => {
    if (isBlock) count++;
    return isBlock;
  });
  return count;
}
