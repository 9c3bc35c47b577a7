import type { Node } from "@tiptap/pm/model";
import type { CommentableRange } from "./commentable-ranges";

/** A shorter text is found in other places by chance. */
const SHORTEST_TEXT = 10;

/**
 * Finds commented text again that was moved. Who drags a block, splits it or makes it a list deletes its letters and
 * writes them anew, and an anchor is tied to the letters. Text that stands in several places is not found.
 */
export function findMovedText(doc: Node, text: string): CommentableRange | null {
  if (text.trim().length < SHORTEST_TEXT) return null;
  const written = writtenText(doc);
  const start = written.text.indexOf(text);
  if (start < 0 || written.text.indexOf(text, start + 1) >= 0) return null;
  return { from: placeAt(written, start), to: placeAt(written, start + text.length - 1) + 1 };
}

interface WrittenText {
  /** The document's text as anchors quote it: with a line feed between blocks. */
  readonly text: string;
  /** For each piece of text, where it begins in `text` and in the document. */
  readonly pieces: readonly { readonly start: number; readonly position: number }[];
}

const known = new WeakMap<Node, WrittenText>();

function writtenText(doc: Node): WrittenText {
  const written = known.get(doc) ?? writeText(doc);
  known.set(doc, written);
  return written;
}

function writeText(doc: Node): WrittenText {
  const pieces: { start: number; position: number }[] = [];
  let text = "";
  doc.descendants((node, position) => {
    if (node.isTextblock) {
      // The line feed before a block counts as the place in front of its text.
      if (pieces.length > 0) {
        pieces.push({ start: text.length, position });
        text += "\n";
      }
      pieces.push({ start: text.length, position: position + 1 });
    } else if (node.isText) {
      pieces.push({ start: text.length, position });
      text += node.text ?? "";
    }
  });
  return { text, pieces };
}

function placeAt({ pieces }: WrittenText, index: number): number {
  const piece = pieces.findLast(({ start }) => start <= index);
  return piece ? piece.position + index - piece.start : 0;
}
