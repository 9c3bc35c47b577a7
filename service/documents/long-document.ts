import { applyUpdate, Doc, decodeStateVector, encodeStateAsUpdate, findIndexSS, getState } from "yjs";

/** Blocks, words and attributes: so many are written down in a few milliseconds. */
const FEW_PARTS = 10_000;

/** Whether others would wait while the document is written down. A worker makes the same of its journal. */
export function isLong({ store }: Doc): boolean {
  return isMuch(store, new Map());
}

/** Whether they would while it is written down for a window that knows the `known` state. */
export function lacksMuch({ store }: Doc, known: Uint8Array): boolean {
  return isMuch(store, decodeStateVector(known));
}

function isMuch(store: Doc["store"], known: ReadonlyMap<number, number>): boolean {
  let parts = 0;
  for (const [client, structs] of store.clients) {
    const clock = known.get(client) ?? 0;
    if (clock < getState(store, client)) parts += structs.length - findIndexSS(structs, clock);
  }
  return parts > FEW_PARTS;
}

/** What a journal's pieces make together, without what somebody has already who knows the `known` state. */
export function joinPieces(pieces: readonly Uint8Array[], known?: Uint8Array): Uint8Array {
  const document = new Doc();
  document.transact(() => {
    for (const piece of pieces) applyUpdate(document, piece);
  });
  return encodeStateAsUpdate(document, known);
}
