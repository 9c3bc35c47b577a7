/*
 * Joins several editors in one page as if each sat in a window of its own. Every set of options
 * gets a Yjs document and an awareness, and their update events are applied straight to the other
 * windows, with no server between them. All the listeners are in place before the first editor
 * opens. Each editor then works on its document through a small provider object.
 */
import type { Editor, EditorOptions } from "@tiptap/core";
import { Awareness, applyAwarenessUpdate, encodeAwarenessUpdate } from "y-protocols/awareness";
import { applyUpdate, Doc } from "yjs";
import { sharedText } from "@/client/editor/collaboration/provider/shared-text";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { openEditor } from "./open-editor";

/**
 * Origin given to whatever is passed on, so that a listener can tell a received change from one
 * made in its own window.
 */
const NETWORK = "network";

/** One more window in a document, and what it knows of the others there. */
export interface TogetherWindow {
  readonly editor: Editor;
  readonly document: Doc;
  readonly awareness: Awareness;
}

/** Opens a document in several windows at once, each with options of its own. */
export function openTogether(...options: Partial<EditorOptions>[]): TogetherWindow[] {
  const documents = options.map(() => new Doc());
  const windows = documents.map((document) => ({ document, awareness: new Awareness(document) }));
  for (const { document, awareness } of windows) {
    const others = windows.filter((other) => other.document !== document);
    document.on("update", (update, origin) => {
      // Applying an update makes the receiving document report it too. Without this check each
      // receiver would pass on what every other window has already been sent.
      if (origin !== NETWORK) for (const other of others) applyUpdate(other.document, update, NETWORK);
    });
    awareness.on("update", (_: unknown, origin: unknown) => {
      if (origin === NETWORK) return;
      // Only this window's own client is encoded; each of the others announces itself.
      const update = encodeAwarenessUpdate(awareness, [document.clientID]);
      for (const other of others) applyAwarenessUpdate(other.awareness, update, NETWORK);
    });
  }
  return windows.map(({ document, awareness }, index) => {
    const provider = {
      document,
      awareness,
      synced: true,
      // The provider counts as synced from the start, and nothing is ever reported to those who
      // subscribe.
      on: () => {},
      off: () => {},
      getAwarenessStates: () => awareness.getStates(),
      setAwarenessField: (name: string, value: unknown) => awareness.setLocalStateField(name, value),
    };
    // The window's own options come last, so an `extensions` among them replaces this whole list,
    // shared text included.
    const editor = openEditor({
      extensions: [
        ...createCanvasEditorExtensions({ disableUndoRedo: true, allowTableHeaderCells: true }),
        sharedText.configure({ document, provider }),
      ],
      ...options[index],
    });
    return { editor, document, awareness };
  });
}
