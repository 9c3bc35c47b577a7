import { Extension } from "@tiptap/core";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { addLastLine } from "@/shared/document/schema/last-line";
import { isFromSharedDocument } from "./collaboration-origin";

/**
 * Keeps a line at the end on which one can go on writing. Whoever changes the text adds it: if everybody did who sees
 * the text, there would be one for each of them.
 */
export const lastLine = Extension.create({
  name: "lastLine",
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey("lastLine"),
      appendTransaction(transactions, _before, { tr }) {
        const changes = transactions.filter((transaction) => transaction.docChanged);
        if (changes.length === 0 || changes.some(isFromSharedDocument)) return null;
        addLastLine(tr);
        return tr.docChanged ? tr : null;
      },
    }),
  ],
});
