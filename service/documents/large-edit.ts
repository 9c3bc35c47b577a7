import { type Connection, type Document, OutgoingMessage } from "@hocuspocus/server";
import { createDecoder, readVarUint } from "lib0/decoding";
import { applyUpdate, decodeUpdate, encodeStateVector, findIndexSS, getState, mergeUpdates } from "yjs";
import { takeInSteps } from "../long-work/in-steps";
import { inWorker } from "../long-work/in-worker";
import { checkEdit } from "./edit-shape";
import type { SoundText } from "./sound-blocks";

/** What is smaller is taken in at once. */
const LARGE_BYTES = 20_000;
/** Blocks, words and attributes. */
const MANY_DELETED = 1000;

/** Whether it takes long to make this edit. */
export function isLargeEdit(document: Document, edit: Uint8Array): boolean {
  const writers = readVarUint(createDecoder(edit));
  return (writers > 0 && edit.length > LARGE_BYTES) || countDeleted(document, edit) > MANY_DELETED;
}

/** Up to `MANY_DELETED`. Windows that come back tell of all that was ever deleted, which counts for nothing. */
export function countDeleted({ store }: Document, edit: Uint8Array): number {
  let deleted = 0;
  for (const [client, stretches] of decodeUpdate(edit).ds.clients) {
    const structs = store.clients.get(client) ?? [];
    for (const { clock, len } of stretches) {
      if (clock >= getState(store, client)) continue;
      for (let index = findIndexSS(structs, clock); index < structs.length; index++) {
        const struct = structs[index];
        if (!struct || struct.id.clock >= clock + len) break;
        if (!struct.deleted && ++deleted > MANY_DELETED) return deleted;
      }
    }
  }
  return deleted;
}

/**
 * Yjs keeps what refers to something missing, and takes in all of it at once when that comes. Windows that come back may
 * write before they have told what is missing, and then tell both again: nothing is lost with what is kept.
 */
export function forgetEarly({ store }: Document): void {
  if (store.pendingStructs && store.pendingStructs.update.length > LARGE_BYTES) store.pendingStructs = null;
  if (store.pendingDs && store.pendingDs.length > LARGE_BYTES) store.pendingDs = null;
}

/** An edit that a document takes in piece by piece, while others are answered. Until it is whole it counts as not made. */
export interface LargeEdit {
  /** Fails if the document can't hold the edit. */
  readonly isWhole: Promise<void>;
  /** Whether some of it is in the document. */
  hasBegun(): boolean;
  /** For whoever can't wait: takes in the rest at once. */
  finish(): void;
}

/** Colleagues hear of the edit when it is whole, and so does the journal: an editor deletes what it finds half written. */
export function takeLargeEdit(
  document: Document,
  text: SoundText,
  edit: Uint8Array,
  sender: Connection,
  space = Number.POSITIVE_INFINITY,
  mayBegin: () => Promise<void> = async () => {},
): LargeEdit {
  /** What the pieces have changed, with what was mended in them. */
  const changes: Uint8Array[] = [];
  let left: Uint8Array[] | undefined;
  let isWhole = false;

  const takeNext = () => {
    const piece = left?.shift();
    if (!piece) return;
    const { connections, callbacks } = document;
    document.connections = new Map();
    document.callbacks = { ...callbacks, onUpdate: (_document, _sender, change) => changes.push(change) };
    try {
      document.transact(() => {
        applyUpdate(document, piece, sender);
        if (left?.length === 0) text.goOn();
      }, sender);
    } finally {
      Object.assign(document, { connections, callbacks });
    }
    forgetEarly(document);
  };
  const tellAll = (change: Uint8Array) => {
    isWhole = true;
    if (changes.length === 0) return;
    document.callbacks.onUpdate(document, sender, change);
    const message = new OutgoingMessage(document.name).createSyncMessage().writeUpdate(change).toUint8Array();
    for (const connection of document.getConnections()) connection.send(message);
  };

  const takeIn = async () => {
    const pieces = await inWorker("piecesOfEdit", edit, space, encodeStateVector(document));
    await mayBegin();
    if (isWhole || pieces.length === 0) return;
    left = pieces;
    text.wait();
    // Whoever can't wait takes some of them.
    await takeInSteps([...pieces], takeNext);
    if (isWhole) return;
    // If the worker fails it is done here, however long that takes: the document holds the edit already.
    const change = await inWorker("mergedEdits", changes).catch(() => mergeUpdates(changes));
    if (!isWhole) tellAll(change);
  };

  return {
    isWhole: takeIn(),
    hasBegun: () => left !== undefined,
    finish() {
      if (isWhole) return;
      if (!left) {
        try {
          checkEdit(edit, space);
        } catch {
          // It won't be taken in, as its sender will hear.
          return;
        }
        left = [edit];
        text.wait();
      }
      while (left.length > 0) takeNext();
      tellAll(mergeUpdates(changes));
    },
  };
}
