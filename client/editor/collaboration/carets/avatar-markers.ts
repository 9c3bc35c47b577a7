import type { Editor } from "@tiptap/core";
import { relativePositionToAbsolutePosition, ySyncPluginKey } from "@tiptap/y-tiptap";
import { createRelativePositionFromJSON } from "yjs";
import type {
  AwarenessCursor,
  AwarenessStates,
  AwarenessUser,
} from "@/client/editor/collaboration/provider/awareness-state";
import { hasPlaces } from "./collaboration-caret";
import { elementAtHead } from "./element-at-head";

/** A collaborator's picture in the margin, placed against the layer that holds it. */
export interface AvatarMarker {
  readonly clientId: number;
  readonly user: AwarenessUser;
  /** The element beside which the person's picture stands. */
  readonly element: Element;
  readonly top: number;
  readonly left: number;
  /** Whether it glides to its place. It follows a person, but stays beside a block that moves. */
  readonly glides: boolean;
}

interface Presence {
  readonly previous: AwarenessStates;
  readonly current: AwarenessStates;
  /** The signed-in person, whose own windows aren't marked. */
  readonly userId: string | undefined;
  /** Whether people moved rather than the blocks in which they are. */
  readonly isOwnMove: boolean;
}

/** Cards whose open list of options takes the caret out of the document. */
const CHOOSING = ".zr_select, .zr_multi_select";
const CARD = ".zr_action_item";
const CARD_EDGE_PX = 7;
/** Begins some way below the top of its block. */
const CODE = ":scope > .code-block > pre:not([hidden]) > code";
const AVATAR_PX = 20;
const GAP_PX = 7;
const GLIDE_MS = 50;
/** Several people beside one line look like a pile, of which so much shows of the ones below. */
const PILE_STEP_PX = 4;
const PILE_STEPS = 2;
/** What of a person a marker shows. */
const LOOKS = ["id", "name", "email", "avatarUrl", "color"] as const;

/** Moves the markers of those whose carets went elsewhere, and drops those of everybody who has left. */
export function moveMarkers(
  shown: readonly AvatarMarker[],
  editor: Editor,
  layer: Element,
  { previous, current, userId, isOwnMove }: Presence,
): readonly AvatarMarker[] {
  const markers = [...current].flatMap(([clientId, { user, cursor }]) => {
    if (!user || user.id === userId) return [];
    const head = cursor?.absHead;
    const previousHead = previous.get(clientId)?.cursor?.absHead;
    const isChoosing = head === undefined && elementAtHead(editor, previousHead)?.matches(CHOOSING);
    const marker = shown.find((each) => each.clientId === clientId);
    const hasStayed = head === previousHead || isChoosing;
    if (hasStayed && (isOwnMove || head === undefined)) return marker ?? [];
    const place = placeHere(editor, cursor);
    // It is in a text that is still on its way.
    if (place === null) return marker ?? [];
    const element = elementAtHead(editor, place);
    // Most moves are those of somebody who writes a line: to measure it would lay out the page once more.
    const isBesideIt = marker?.element === element && marker?.user.avatarUrl === user.avatarUrl;
    if (marker && isBesideIt && isOwnMove) return marker;
    if (!element) return [];
    const { top, left } = placeBeside(element, editor.view.dom, layer);
    const isThere = isBesideIt && marker.user === user && marker.top === top && marker.left === left;
    return isThere ? marker : { clientId, user, element, top, left, glides: isOwnMove };
  });
  const isSame = markers.length === shown.length && markers.every((marker, index) => marker === shown[index]);
  return isSame ? shown : markers;
}

/** Whether the same people are marked, in the same order and looking the same, wherever they are. */
export function areSamePeople(some: readonly AvatarMarker[], others: readonly AvatarMarker[]): boolean {
  const isSame = ({ clientId, user }: AvatarMarker, other: AvatarMarker | undefined) =>
    clientId === other?.clientId && LOOKS.every((detail) => user[detail] === other.user[detail]);
  return some.length === others.length && some.every((marker, index) => isSame(marker, others[index]));
}

/** Everybody who is marked at the same place as that window's person. */
export function namesBeside(markers: readonly AvatarMarker[], clientId: number): string {
  const own = markers.find((marker) => marker.clientId === clientId);
  const people = markers.filter((marker) => own && placeOf(marker) === placeOf(own));
  return [...new Set(people.map(({ user }) => user.name || user.email || "Unknown User"))].join(", ");
}

const placeOf = ({ top, left }: AvatarMarker) => `${left} ${top}`;

/** Moves the elements of a layer, one for each marker, to where their markers stand. */
export function putInPlace(layer: Element, markers: readonly AvatarMarker[]): void {
  const piles = new Map<string, number>();
  markers.forEach((marker, index) => {
    const { top, left, glides } = marker;
    const below = piles.get(placeOf(marker)) ?? 0;
    piles.set(placeOf(marker), below + 1);
    const element = layer.children[index];
    if (!(element instanceof HTMLElement)) return;
    element.style.transitionDuration = glides ? `${GLIDE_MS}ms` : "0s";
    // Moved by its place, it would have the page laid out anew.
    element.style.translate = `${left}px ${top + PILE_STEP_PX * Math.min(below, PILE_STEPS)}px`;
  });
}

/**
 * Where a caret stands in this editor. Its own window's count of the letters before it is wrong until both have heard of
 * what came or went above.
 */
function placeHere({ state }: Editor, cursor: AwarenessCursor | null | undefined): number | null | undefined {
  const shared = ySyncPluginKey.getState(state);
  if (!shared?.binding || !hasPlaces(cursor)) return cursor?.absHead;
  const head = createRelativePositionFromJSON(cursor?.head);
  return relativePositionToAbsolutePosition(shared.doc, shared.type, head, shared.binding.mapping);
}

/** Level with the first line of a block, outside the text's left edge. */
function placeBeside(element: Element, text: Element, layer: Element): Pick<AvatarMarker, "top" | "left"> {
  const card = element.closest(CARD);
  const block = card ?? element.querySelector(CODE) ?? element.closest(".has-focus") ?? element;
  const { paddingTop, lineHeight } = getComputedStyle(block);
  const firstLine = Number.parseFloat(paddingTop) + (Number.parseFloat(lineHeight) || AVATAR_PX) / 2;
  const origin = layer.getBoundingClientRect();
  const middle = block.getBoundingClientRect().top + firstLine + (card ? CARD_EDGE_PX : 0);
  return {
    top: Math.round(middle - origin.top - AVATAR_PX / 2),
    left: Math.round(text.getBoundingClientRect().left - origin.left - AVATAR_PX - GAP_PX),
  };
}
