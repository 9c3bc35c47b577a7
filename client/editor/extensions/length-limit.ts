import { Extension } from "@tiptap/core";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { isFromSharedDocument } from "./collaboration-origin";

/** Far beyond any text that people write; a paste larger than this would make the document unusable for everybody. */
const LONGEST_DOCUMENT = 5_000_000;

/** Refuses edits that make a document too long. What others wrote is always taken in. */
export const lengthLimit = Extension.create({
  name: "lengthLimit",
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey("lengthLimit"),
      filterTransaction: (transaction, state) => {
        const length = transaction.doc.content.size;
        const isTooLong = length > LONGEST_DOCUMENT && length > state.doc.content.size;
        return !isTooLong || isFromSharedDocument(transaction);
      },
    }),
  ],
});
