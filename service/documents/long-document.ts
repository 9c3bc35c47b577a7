import { applyUpdate, Doc, decodeStateVector, encodeStateAsUpdate, findIndexSS, getState } from "yjs";

/** So many are written down in a few milliseconds. */
const FEW_PARTS = 10_000;

/** Whether others would wait while the document is written down. A worker makes the same of its journal. */
export function isLong(document: Doc): boolean {
  return countParts(document) > FEW_PARTS;
}

/** Whether they would while it is written down for a window that knows the `known` state. */
export function lacksMuch(document: Doc, known: Uint8Array): boolean {
  return countParts(document, decodeStateVector(known)) > FEW_PARTS;
}

/** Blocks, words and attributes, with what Yjs remembers of deleted ones; only those that the `known` state lacks. */
export function countParts({ store }: Doc, known?: ReadonlyMap<number, number>): number {
  let parts = 0;
  for (const [client, structs] of store.clients) {
    const clock = known?.get(client) ?? 0;
    if (clock === 0) parts += structs.length;
    else if (clock < getState(store, client)) parts += structs.length - findIndexSS(structs, clock);
  }
  return parts;
}

/** So many letters take as much memory as one part. */
const LETTERS_OF_PART = 250;

export function sizeOf(parts: number, bytes: number): number {
  return parts + Math.floor(bytes / LETTERS_OF_PART);
}

/** What a journal's pieces make together, without what somebody has already who knows the `known` state. */
export function joinPieces(pieces: readonly Uint8Array[], known?: Uint8Array): Uint8Array {
  const document = new Doc();
  document.transact(() => {
    for (const piece of pieces) applyUpdate(document, piece);
  });
  return encodeStateAsUpdate(document, known);
}
