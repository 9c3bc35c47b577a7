/*
 * Scrolls an editor to the passage that a comment anchor stands for, and does nothing when the
 * passage is in view or can't be found.
 */
import type { Editor } from "@tiptap/core";
import type { CommentAnchor } from "@/api/types";
import { isInView } from "@/client/core/ui/place-in-view";
import { scrollAtOnce } from "@/client/core/ui/scroll-smoothly";
import { resolveCommentAnchor } from "@/client/editor/comments/comment-anchor";
import { placeOfText } from "@/client/editor/extensions/place-of-text";

/** Brings commented text into view, unless it is there already. */
export function revealComment(editor: Editor, anchor: CommentAnchor): void {
  // A destroyed editor is treated like a passage that can't be found.
  const range = editor.isDestroyed ? null : resolveCommentAnchor(editor.state, anchor);
  if (!range) return;
  const find = placeOfText(editor, range);
  if (!isInView(find())) scrollAtOnce(find, "center");
}
