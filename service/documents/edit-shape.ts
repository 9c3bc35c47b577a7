import {
  ContentType,
  decodeUpdate,
  findIndexSS,
  type ID,
  Item,
  parseUpdateMetaV2,
  UpdateDecoderV1,
} from "yjs";
import { MOST_BLOCKS } from "@/shared/document/longest-text";
import { sizeOf } from "./long-document";
import { DEEPEST } from "./sound-blocks";

/**
 * Windows send hardly any edit that this refuses: they tell their people first.
 *
 * @param space How large an edit the document can take in.
 */
export function checkEdit(edit: Uint8Array, space: number): void {
  // No part is shorter than a byte.
  if (edit.length > space && editSize(edit) > space) throw new Error("The document would get too large");
  const { depth, blocks } = editShape(edit);
  if (depth > DEEPEST) throw new Error("A document can't hold blocks in so many others");
  // Each block may come with its words, which Yjs keeps apart.
  if (blocks > 2 * MOST_BLOCKS) throw new Error("A document can't take in so many blocks at once");
}

/** Read part by part: taken apart at once, a message of some megabytes could fill the memory. */
function editSize(edit: Uint8Array): number {
  let parts = 0;
  class CountingDecoder extends UpdateDecoderV1 {
    // Each part begins with it.
    override readInfo() {
      parts++;
      return super.readInfo();
    }
  }
  parseUpdateMetaV2(edit, CountingDecoder);
  // What only deletes needs no space.
  return parts && sizeOf(parts, edit.length);
}

type Piece = ReturnType<typeof decodeUpdate>["structs"][number];

interface EditShape {
  /** How many blocks in blocks. */
  readonly depth: number;
  readonly blocks: number;
}

/**
 * How many blocks an edit holds, and how deep in each other. Counted before the edit is taken over: Yjs walks through what is nested by
 * calling itself, and a document in which that has failed once passes on nothing more.
 */
export function editShape(edit: Uint8Array): EditShape {
  const { structs } = decodeUpdate(edit);
  const blocks = structs.filter((piece) => piece instanceof Item && piece.content instanceof ContentType);
  // Nearly every edit is a letter.
  if (blocks.length < 2) return { depth: blocks.length, blocks: blocks.length };

  const pieces = new Map<number, Piece[]>();
  for (const piece of structs) {
    const own = pieces.get(piece.id.client) ?? [];
    own.push(piece);
    pieces.set(piece.id.client, own);
  }
  const find = ({ client, clock }: ID): Piece | undefined => {
    const own = pieces.get(client);
    const [first, last] = [own?.[0], own?.at(-1)];
    const isHere = first && last && clock >= first.id.clock && clock < last.id.clock + last.length;
    return isHere ? own?.[findIndexSS(own as Item[], clock)] : undefined;
  };

  const depths = new Map<Piece, number>();
  const depthOf = (piece: Piece): number => {
    // What stands in something else, and what stands beside something and so in the same.
    const way: { piece: Piece; isInside: boolean }[] = [];
    let next: Piece | undefined = piece;
    while (next && !depths.has(next)) {
      // Known at once, so that a piece that leads back to itself ends the way.
      depths.set(next, 1);
      if (!(next instanceof Item)) break;
      const parent: unknown = next.parent;
      const beside: ID | null = next.origin ?? next.rightOrigin;
      const isInside = parent !== null && typeof parent === "object";
      way.push({ piece: next, isInside });
      if (isInside) next = find(parent as ID);
      else next = parent === null && beside ? find(beside) : undefined;
    }
    let depth = (next && depths.get(next)) ?? 0;
    for (const step of way.reverse()) {
      depth = Math.max(1, step.isInside ? depth + 1 : depth);
      depths.set(step.piece, depth);
    }
    return depths.get(piece) ?? 1;
  };
  const depth = blocks.reduce((deepest, block) => Math.max(deepest, depthOf(block)), 0);
  return { depth, blocks: blocks.length };
}
