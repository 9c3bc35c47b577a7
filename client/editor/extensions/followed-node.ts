import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { changedRange } from "./changed-range";

export interface PlacedNode {
  readonly node: Node;
  readonly position: number;
}

/** A node that is found again after any change, those of others included. */
export class FollowedNode {
  readonly #editor: Editor;
  #doc: Node;
  #place: PlacedNode | null;

  constructor(editor: Editor, position: number) {
    this.#editor = editor;
    this.#doc = editor.state.doc;
    const node = this.#doc.nodeAt(position);
    this.#place = node && { node, position };
    editor.on("transaction", this.#follow);
  }

  /** The node as it is now, and its place; null when it has gone. */
  find(): PlacedNode | null {
    return this.#place;
  }

  end(): void {
    this.#editor.off("transaction", this.#follow);
  }

  readonly #follow = (): void => {
    const { doc } = this.#editor.state;
    this.#place &&= followNode(this.#place, this.#doc, doc);
    this.#doc = doc;
  };
}

/**
 * Finds a node again in the next version of its document. Others' edits come as a replacement of the whole document, so
 * no step tells its place; but what didn't change is the same node in both.
 */
export function followNode({ node, position }: PlacedNode, before: Node, after: Node): PlacedNode | null {
  const range = changedRange(before, after);
  if (!range) return { node, position };
  const { from, oldTo, to } = range;
  const moved = position + to - oldTo;
  // Of equal nodes beside each other, the range can't tell which one is new.
  for (const place of [position, moved]) {
    if (place >= 0 && place < after.content.size && after.nodeAt(place) === node)
      return { node, position: place };
  }
  let found: PlacedNode | null = null;
  after.nodesBetween(from, to, (other, place) => {
    if (other === node) found = { node, position: place };
    return found === null;
  });
  if (found) return found;
  const isRemoved = position >= from && position < oldTo && (position > from || to === from);
  if (isRemoved) return null;
  // What was changed itself is still the same to who works with it.
  const place = position >= oldTo ? moved : position;
  const changed = after.nodeAt(place);
  if (changed?.type !== node.type) return null;
  // One that begins with the same letters may have moved up to where the node was removed.
  const isAnother = before.resolve(position).parent.children.includes(changed);
  return isAnother ? null : { node: changed, position: place };
}
