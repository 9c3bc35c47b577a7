import { inflateSync } from "node:zlib";

/** What may take seconds, each loaded when it is first asked for. Their arguments and results travel between threads. */
export const works = {
  async nextRun(...asked: Parameters<typeof import("../automations/recurrence").nextRun>) {
    const { nextRun } = await import("../automations/recurrence");
    return nextRun(...asked);
  },
  async documentText(packedState: Uint8Array) {
    const { markdownFromDocumentState } = await import("../documents/canvas-text");
    return markdownFromDocumentState(inflateSync(packedState));
  },
  async documentState(markdown: string) {
    const { documentStateFromMarkdown } = await import("../documents/canvas-text");
    return documentStateFromMarkdown(markdown);
  },
  async stateInPieces(state: Uint8Array) {
    const { stateInPieces } = await import("../documents/state-in-pieces");
    return stateInPieces(state);
  },
};

export type Works = typeof works;

export interface AskedWork {
  readonly name: keyof Works;
  readonly input: readonly unknown[];
}

export type DoneWork = { readonly result: unknown } | { readonly failure: string };
