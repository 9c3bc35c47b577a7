import { applyUpdate, Doc, encodeStateAsUpdate } from "yjs";

/**
 * What a document's edits make together, without what somebody has already who knows the `known` state. Yjs merges edits
 * without a document too, but of the thousands that people write letter by letter that takes seconds.
 */
export function joinPieces(pieces: readonly Uint8Array[], known?: Uint8Array): Uint8Array {
  const document = new Doc();
  document.transact(() => {
    for (const piece of pieces) applyUpdate(document, piece);
  });
  return encodeStateAsUpdate(document, known);
}
