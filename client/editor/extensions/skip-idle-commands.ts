import { Extension } from "@tiptap/core";
import type { Transaction } from "@tiptap/pm/state";

/**
 * Several commands are tried for a key such as Enter until one of them can do something. The editor would go through
 * all of its plugins and the shared document for each of them that changed nothing.
 */
export const skipIdleCommands = Extension.create({
  name: "skipIdleCommands",
  dispatchTransaction({ transaction, next }) {
    if (!isIdle(transaction)) next(transaction);
  },
});

function isIdle(transaction: Transaction): boolean {
  const { docChanged, selectionSet, storedMarksSet, scrolledIntoView, isGeneric } = transaction;
  return isGeneric && !(docChanged || selectionSet || storedMarksSet || scrolledIntoView);
}
