/*
 * Publishes the selection of an editor view as the cursor field of the shared awareness, and
 * withdraws it when the view loses the focus or is destroyed. Focus events and mere selection
 * changes are handled at once, edits at a throttled pace. Each of these paths ends in update,
 * which sends a cursor only if it differs from the published one. Several views can share one
 * awareness, so a view remembers whether the cursor there is its own.
 */
import type { EditorState } from "@tiptap/pm/state";
import type { EditorView } from "@tiptap/pm/view";
import { absolutePositionToRelativePosition, ySyncPluginKey } from "@tiptap/y-tiptap";
import type { Awareness } from "y-protocols/awareness";
import { compareRelativePositions, type RelativePosition } from "yjs";
import { throttle } from "@/client/core/ui/throttle";
import { createFocusGatedAwareness } from "./focus-gated-awareness";

/** A published caret stands before a letter or at a text's end, and so moves on by itself with what is written there. */
const WRITING_MS = 250;

/** The caret as it is published: where it stands in the shared document, and where in this editor. */
interface PublishedCursor {
  readonly anchor: RelativePosition;
  readonly head: RelativePosition;
  readonly absAnchor: number;
  readonly absHead: number;
}

/** Tells the others where the caret of a view stands while that view has the focus. */
export function publishCaret(view: EditorView, awareness: Awareness) {
  // True while this view has a cursor published. It keeps a view that has none from clearing the
  // cursor of another one.
  let hasPublished = false;
  const gated = createFocusGatedAwareness(awareness, {
    shouldPublishCursor: () => view.hasFocus(),
    didPublishCursor: () => {
      hasPublished = true;
    },
    shouldClearCursor: () => hasPublished,
    didClearCursor: () => {
      hasPublished = false;
    },
  });

  const update = (previous?: EditorState) => {
    const { state } = view;
    // Without a previous state, as after focus events and throttled edits, this is false, and the
    // comparison with the published cursor decides.
    const isUntouched = previous?.doc === state.doc && previous.selection === state.selection;
    if (isUntouched) return;
    const published: PublishedCursor | null = awareness.getLocalState()?.cursor ?? null;
    if (!view.hasFocus()) {
      if (published) gated.setLocalStateField("cursor", null);
      return;
    }
    const cursor = cursorOf(state);
    if (cursor && !(published && isSamePlace(cursor, published))) gated.setLocalStateField("cursor", cursor);
  };
  const updateFocus = () => update();
  const updateWhileWriting = throttle(() => update(), WRITING_MS);

  view.dom.addEventListener("focusin", updateFocus);
  view.dom.addEventListener("focusout", updateFocus);
  return {
    update(_: EditorView, previous: EditorState) {
      if (previous.doc === view.state.doc) update(previous);
      else updateWhileWriting();
    },
    destroy() {
      // Comes first, since a call that is still waiting could publish the caret again after it is
      // cleared below.
      updateWhileWriting.cancel();
      view.dom.removeEventListener("focusin", updateFocus);
      view.dom.removeEventListener("focusout", updateFocus);
      gated.setLocalStateField("cursor", null);
    },
  };
}

function cursorOf(state: EditorState): PublishedCursor | undefined {
  const shared = ySyncPluginKey.getState(state);
  // With no cursor to be had, update leaves the one published before as it is.
  if (!shared || shared.snapshot || shared.binding.invalidContentError) return undefined;
  const { anchor, head, empty } = state.selection;
  const placeOf = (position: number) =>
    absolutePositionToRelativePosition(position, shared.type, shared.binding.mapping);
  const headPlace = placeOf(head);
  return { head: headPlace, anchor: empty ? headPlace : placeOf(anchor), absHead: head, absAnchor: anchor };
}

function isSamePlace(one: PublishedCursor, other: PublishedCursor): boolean {
  // Both kinds of place count. A letter written further up moves the head from 7 to 8 while its
  // relative place stays, and that is published, too.
  if (one.absHead !== other.absHead || one.absAnchor !== other.absAnchor) return false;
  return (["anchor", "head"] as const).every((end) => compareRelativePositions(one[end], other[end]));
}
