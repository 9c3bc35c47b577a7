import type { Editor } from "@tiptap/core";
import type { AwarenessStates, AwarenessUser } from "@/client/editor/collaboration/provider/awareness-state";
import { elementAtHead } from "./element-at-head";

/** A collaborator's picture in the margin, placed against the layer that holds it. */
export interface AvatarMarker {
  readonly clientId: number;
  readonly user: AwarenessUser;
  readonly top: number;
  readonly left: number;
}

interface Presence {
  readonly previous: AwarenessStates;
  readonly current: AwarenessStates;
  /** Whose own windows aren't marked. */
  readonly userId: string | undefined;
}

/** Cards whose open list of options takes the caret out of the document. */
const CHOOSING = ".SelectField, .MultiSelectField";
const CARD = ".zr_action_item";
const CARD_EDGE_PX = 7;
const AVATAR_PX = 20;
const GAP_PX = 7;

/** Moves the markers of those whose carets have moved, and drops those of everybody who has left. */
export function moveMarkers(
  shown: readonly AvatarMarker[],
  editor: Editor,
  layer: Element,
  { previous, current, userId }: Presence,
): AvatarMarker[] {
  return [...current].flatMap(([clientId, { user, cursor }]) => {
    if (!user || user.id === userId) return [];
    const head = cursor?.absHead;
    const previousHead = previous.get(clientId)?.cursor?.absHead;
    const isChoosing = head === undefined && elementAtHead(editor, previousHead)?.matches(CHOOSING);
    if (head === previousHead || isChoosing) return shown.filter((marker) => marker.clientId === clientId);
    const element = elementAtHead(editor, head);
    return element ? [{ clientId, user, ...placeBeside(element, editor.view.dom, layer) }] : [];
  });
}

/** Level with the first line of a block, outside the text's left edge. */
function placeBeside(element: Element, text: Element, layer: Element): Pick<AvatarMarker, "top" | "left"> {
  const card = element.closest(CARD);
  const block = card ?? element.closest(".has-focus") ?? element;
  const { paddingTop, lineHeight } = getComputedStyle(block);
  const firstLine = Number.parseFloat(paddingTop) + (Number.parseFloat(lineHeight) || AVATAR_PX) / 2;
  const origin = layer.getBoundingClientRect();
  const middle = block.getBoundingClientRect().top + firstLine + (card ? CARD_EDGE_PX : 0);
  return {
    top: Math.round(middle - origin.top - AVATAR_PX / 2),
    left: Math.round(text.getBoundingClientRect().left - origin.left - AVATAR_PX - GAP_PX),
  };
}
