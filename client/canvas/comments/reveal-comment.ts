import { type Editor, posToDOMRect } from "@tiptap/core";
import type { CommentAnchor } from "@/api/types";
import { scrollerOf } from "@/client/core/ui/scroll-smoothly";
import { resolveCommentAnchor } from "@/client/editor/comments/comment-anchor";

/** Brings commented text into view, unless it is there already. */
export function revealComment(editor: Editor, anchor: CommentAnchor): void {
  const range = editor.isDestroyed ? null : resolveCommentAnchor(editor.state, anchor);
  if (!range) return;
  const { node } = editor.view.domAtPos(range.from);
  const line = node instanceof Element ? node : node.parentElement;
  const scroller = line && scrollerOf(line)?.getBoundingClientRect();
  const box = posToDOMRect(editor.view, range.from, range.to);
  if (!scroller || (box.top >= scroller.top && box.top < scroller.bottom)) return;
  line.scrollIntoView({ block: "center" });
}
