import { Plugin } from "@tiptap/pm/state";
import type { EditorView } from "@tiptap/pm/view";
import { ySyncPluginKey } from "@tiptap/y-tiptap";
import { scrollerOf } from "@/client/core/ui/place-in-view";

/**
 * Others' changes leave the view where it is when the caret is out of sight. The framework looks at the whole window
 * for it, and would bring it back from under what stands around the text.
 */
export function keepView(getView: () => EditorView): Plugin {
  let isAway = false;
  return new Plugin({
    // Asked before the change is drawn: afterwards the caret may stand elsewhere.
    filterTransaction(transaction) {
      if (!transaction.scrolledIntoView) return true;
      const shared = transaction.getMeta(ySyncPluginKey);
      const isOthers = Boolean(shared?.isChangeOrigin && !shared.isUndoRedoOperation);
      isAway = isOthers && !isCaretShown(getView());
      return true;
    },
    props: { handleScrollToSelection: () => isAway },
  });
}

function isCaretShown(view: EditorView): boolean {
  const scroller = scrollerOf(view.dom)?.getBoundingClientRect();
  const { top, bottom } = view.coordsAtPos(view.state.selection.head);
  return !scroller || (top >= scroller.top && bottom <= scroller.bottom);
}
