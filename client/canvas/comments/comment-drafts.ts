import type { Editor } from "@tiptap/core";
import { flushSync } from "react-dom";
import type { CommentAnchor } from "@/api/types";
import { type DraftKey, getDraft, keepDraft } from "@/client/core/storage/drafts";
import { useDraft } from "@/client/core/ui/use-draft";
import { resolveCommentAnchor } from "@/client/editor/comments/comment-anchor";
import { createId } from "@/shared/identifiers";

interface CommentDraft {
  readonly text: string;
  /** Under which it was sent, perhaps without an answer. Another text is another comment. */
  readonly idempotencyKey?: string;
}

/** A comment on a passage that has no thread yet. */
export interface BegunComment {
  readonly key: string;
  readonly anchor: CommentAnchor;
}

const EMPTY: CommentDraft = { text: "" };
const draftKey = (key: string): DraftKey => `draft:comment-${key}`;
const begunKey = (canvasId: string): DraftKey => `draft:comments-begun-${canvasId}`;

/** The threads that comments begun in this window have got, by the comment's key. */
const threads = new Map<string, string>();

/** The unsent comment of a thread, by the thread's id or, before there is a thread, by the comment's key. */
export function useCommentDraft(key: string) {
  const { value, change } = useDraft(draftKey(key), EMPTY);
  return {
    text: value.text,
    updateText: (text: string) => change(text === "" ? EMPTY : { text }),
    /** The key by which the service knows this comment again when it is sent once more. */
    nameAttempt() {
      const idempotencyKey = value.idempotencyKey ?? createId("comment");
      change({ ...value, idempotencyKey });
      return idempotencyKey;
    },
    /** Takes out what was sent. Other words have no key yet: another window may have begun them. */
    clear(idempotencyKey: string) {
      for (const place of [key, threads.get(key)]) {
        const draft = place ? (getDraft(draftKey(place)) as CommentDraft | null) : null;
        if (place && draft?.idempotencyKey === idempotencyKey) keepDraft(draftKey(place), null);
      }
    },
  };
}

/** Goes on with what was begun on this passage, or on a part of it. */
export function beginComment({ state }: Editor, canvasId: string, anchor: CommentAnchor): BegunComment {
  const stored = getDraft(begunKey(canvasId)) as readonly BegunComment[] | null;
  const begun = (stored ?? []).filter(({ key }) => getDraft(draftKey(key)) !== null);
  const { from, to } = state.selection;
  const here = begun.find((comment) => {
    const passage = resolveCommentAnchor(state, comment.anchor);
    return passage && passage.from < to && from < passage.to;
  });
  if (here) return here;
  const comment = { key: createId("comment"), anchor };
  keepDraft(begunKey(canvasId), [...begun, comment]);
  return comment;
}

/**
 * Takes the text along when a new comment gets its thread.
 * @param show Draws the thread: the field has the text before and after.
 */
export function moveCommentDraft(from: string, to: string, show: () => void): void {
  threads.set(from, to);
  keepDraft(draftKey(to), getDraft(draftKey(from)));
  flushSync(show);
  keepDraft(draftKey(from), null);
}
