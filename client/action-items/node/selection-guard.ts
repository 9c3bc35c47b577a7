import type { Editor } from "@tiptap/core";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { actionItemAttrChangeMeta } from "@/client/editor/schema/action-items/action-item";
import { isCrossItemSelection } from "./find-action-item";

/** Keeps cards whole: what is selected over several of their parts can be copied, not typed over or cut. */
export const selectionGuard = (editor: Editor) =>
  new Plugin({
    key: new PluginKey("selectionGuard"),
    filterTransaction: (transaction, state) =>
      !transaction.docChanged ||
      isFromSharedDocument(transaction) ||
      transaction.getMeta(actionItemAttrChangeMeta) !== undefined ||
      !isCrossItemSelection(editor, state.selection),
  });
