/*
 * Holds the works that worker.ts looks up by name, and the shape of what is asked and answered.
 * Whatever goes in or out has to survive a message between threads, which can't carry functions.
 * States called packed are compressed with deflate and are unpacked before use.
 */
import { deflateSync, inflateSync } from "node:zlib";
import type { ServiceError } from "../contract/service-error";

/** What may take seconds, each loaded when it is first asked for. Their arguments and results travel between threads. */
export const works = {
  // The import inside typeof is erased with the types, so naming the arguments this way loads
  // nothing; the module comes with the await below.
  async nextRun(...asked: Parameters<typeof import("../automations/recurrence").nextRun>) {
    const { nextRun } = await import("../automations/recurrence");
    return nextRun(...asked);
  },
  async readUpload(...asked: Parameters<typeof import("../meeting-imports/read-upload").readUpload>) {
    const { readUpload } = await import("../meeting-imports/read-upload");
    return readUpload(...asked);
  },
  async documentText(packedStates: readonly Uint8Array[]) {
    const { markdownFromDocumentState } = await import("../documents/canvas-text");
    const { joinPieces } = await import("@/shared/collaboration/join-pieces");
    // Each state is unpacked by itself before joining, as compressed bytes can't be merged.
    return markdownFromDocumentState(joinPieces(packedStates.map((state) => inflateSync(state))));
  },
  /** Makes one of several. */
  async packedState(packedStates: readonly Uint8Array[]) {
    const { joinPieces } = await import("@/shared/collaboration/join-pieces");
    return deflateSync(joinPieces(packedStates.map((state) => inflateSync(state))));
  },
  /** Whole, and in pieces that are taken in one after the other. */
  async firstState(markdown: string) {
    const { documentStateFromMarkdown } = await import("../documents/canvas-text");
    const { editInPieces } = await import("../documents/edit-in-pieces");
    const state = documentStateFromMarkdown(markdown);
    return { state, pieces: editInPieces(state) };
  },
  async piecesOfState(state: Uint8Array) {
    const { editInPieces } = await import("../documents/edit-in-pieces");
    return editInPieces(state);
  },
  /** Fails if no document can hold the edit. */
  async piecesOfEdit(edit: Uint8Array, space: number, known: Uint8Array) {
    const { checkEdit } = await import("../documents/edit-shape");
    const { editInPieces } = await import("../documents/edit-in-pieces");
    // Throws before any piece is made, and the worker then answers with a refusal or a failure
    // instead of a result.
    checkEdit(edit, space);
    return editInPieces(edit, known);
  },
  async joinPieces(...asked: Parameters<typeof import("@/shared/collaboration/join-pieces").joinPieces>) {
    const { joinPieces } = await import("@/shared/collaboration/join-pieces");
    return joinPieces(...asked);
  },
  async mergedEdits(edits: Uint8Array[]) {
    const { mergeUpdates } = await import("yjs");
    return mergeUpdates(edits);
  },
};

export type Works = typeof works;

/**
 * The input isn't tied to the name by its type, so whoever asks has to match the arguments of that
 * work.
 */
export interface AskedWork {
  readonly name: keyof Works;
  readonly input: readonly unknown[];
}

/**
 * Each answer has one of the three keys, and worker.ts tells a result by the presence of its key,
 * not by its value.
 */
export type DoneWork =
  | { readonly result: unknown }
  | { readonly failure: string }
  /** What people are told, as by an operation. */
  | { readonly refusal: Pick<ServiceError, "status" | "detail" | "extras"> };
