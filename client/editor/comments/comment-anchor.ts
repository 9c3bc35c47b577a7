import type { Editor } from "@tiptap/core";
import type { EditorState } from "@tiptap/pm/state";
import {
  absolutePositionToRelativePosition,
  relativePositionToAbsolutePosition,
  type SyncPluginState,
  ySyncPluginKey,
} from "@tiptap/y-tiptap";
import {
  createAbsolutePositionFromRelativePosition,
  createRelativePositionFromTypeIndex,
  decodeRelativePosition,
  encodeRelativePosition,
} from "yjs";
import type { CommentAnchor } from "@/api/types";
import { type CommentableRange, getCommentableRanges } from "./commentable-ranges";
import { findMovedText } from "./moved-text";

/** Enough to find the place again, and more than is ever shown. */
const LONGEST_QUOTE = 8000;

/** To which of its two neighbours a place in the text is tied. */
const LETTER_BEHIND = 0;
const LETTER_BEFORE = -1;

/** Ties the selected text to its letters, so that it is found again whatever is written around it. */
export function getCommentAnchorFromSelection({ state }: Editor): CommentAnchor | null {
  const { from, to, empty } = state.selection;
  if (empty || getCommentableRanges(state.doc, from, to).length === 0) return null;
  const letters = tieToLetters(state, { from, to });
  return (
    letters && { ...letters, quoted_text: state.doc.textBetween(from, to, "\n").slice(0, LONGEST_QUOTE) }
  );
}

/** The first and the last letter of a text, by which `findLetters` finds it again. */
export type TiedLetters = Pick<CommentAnchor, "start" | "end">;

/** Ties a text to its letters; null outside a shared document. */
export function tieToLetters(state: EditorState, { from, to }: CommentableRange): TiedLetters | null {
  const shared = sharedText(state);
  if (!shared) return null;
  try {
    const start = encodePlace(shared, from, LETTER_BEHIND);
    const end = encodePlace(shared, to, LETTER_BEFORE);
    return start && end ? { start, end } : null;
  } catch {
    // The binding has no place for it, as while the document is being replaced.
    return null;
  }
}

/** The range in which the letters of a commented text stand now; null when none are left. */
export function findLetters(state: EditorState, letters: TiedLetters): CommentableRange | null {
  const shared = sharedText(state);
  return shared ? placeOfLetters(shared, letters) : null;
}

/** The range in which the text of an anchor stands now; null when nothing is left of it. */
export function resolveCommentAnchor(state: EditorState, anchor: CommentAnchor): CommentableRange | null {
  const shared = sharedText(state);
  if (!shared) return null;
  const range = placeOfLetters(shared, anchor);
  const isThere =
    range && range.to <= state.doc.content.size && state.doc.textBetween(range.from, range.to).trim() !== "";
  return isThere ? range : findMovedText(state.doc, anchor.quoted_text);
}

function sharedText(state: EditorState): SyncPluginState | undefined {
  const shared: SyncPluginState | undefined = ySyncPluginKey.getState(state);
  // An older version on show isn't what people comment on.
  return shared?.binding && !shared.snapshot ? shared : undefined;
}

function encodePlace({ doc, type, binding }: SyncPluginState, position: number, tie: number): string | null {
  const found = absolutePositionToRelativePosition(position, type, binding.mapping);
  const place = createAbsolutePositionFromRelativePosition(found, doc);
  if (!place) return null;
  const tied = createRelativePositionFromTypeIndex(place.type, place.index, tie);
  return btoa(String.fromCharCode(...encodeRelativePosition(tied)));
}

function placeOfLetters(shared: SyncPluginState, anchor: TiedLetters): CommentableRange | null {
  try {
    const from = decodePlace(shared, anchor.start);
    const to = decodePlace(shared, anchor.end);
    return from !== null && to !== null && from < to ? { from, to } : null;
  } catch {
    // Whatever else a thread carries as its anchor leads nowhere.
    return null;
  }
}

function decodePlace({ doc, type, binding }: SyncPluginState, text: string): number | null {
  const place = decodeRelativePosition(Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0)));
  return relativePositionToAbsolutePosition(doc, type, place, binding.mapping);
}
