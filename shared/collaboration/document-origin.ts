import { type Doc, decodeStateVector } from "yjs";

const ORIGIN = "origin";
const AUTHOR = "author";

/**
 * Marks who began a document. A service that lost its records begins a canvas's document anew: merged with what
 * remembers the first one, it would hold the text twice.
 */
export function markOrigin(document: Doc): void {
  document.getMap(ORIGIN).set(AUTHOR, document.clientID);
}

/** The client that began the document, as far as this copy of it knows. */
export function originOf(document: Doc): number | undefined {
  const author = document.getMap(ORIGIN).get(AUTHOR);
  return typeof author === "number" ? author : undefined;
}

/** Whether a document with this state vector grew out of the same beginning. */
export function hasOrigin(stateVector: Uint8Array, origin: number | undefined): boolean {
  return origin === undefined || decodeStateVector(stateVector).has(origin);
}
