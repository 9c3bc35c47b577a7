import { type Doc, decodeStateVector, findIndexSS, getState } from "yjs";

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

/** So many deleted parts take as much memory as one that isn't. */
const DELETED_OF_PART = 3;
/** After so much was deleted, deleted parts are counted anew. With each key that would be felt in a long document. */
const MUCH_DELETED = 1000;

/** Weighs deleted parts less than others: a canvas that is rewritten each day has far more of them than of those. */
export function weighParts(document: Doc): () => number {
  let deleted = 0;
  let uncounted = Number.POSITIVE_INFINITY;
  document.on("afterTransaction", ({ deleteSet }) => {
    for (const stretches of deleteSet.clients.values()) for (const { len } of stretches) uncounted += len;
  });
  return () => {
    const parts = countParts(document);
    if (parts <= FEW_PARTS) return parts;
    if (uncounted > MUCH_DELETED) {
      uncounted = 0;
      deleted = 0;
      for (const structs of document.store.clients.values())
        for (const struct of structs) if (struct.deleted) deleted++;
    }
    return parts - deleted + Math.ceil(deleted / DELETED_OF_PART);
  };
}

/** So many letters take as much memory as one part. */
const LETTERS_OF_PART = 250;

export function sizeOf(parts: number, bytes: number): number {
  return parts + Math.floor(bytes / LETTERS_OF_PART);
}
