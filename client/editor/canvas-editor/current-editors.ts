import type { Editor } from "@tiptap/core";
import { useSyncExternalStore } from "react";

/** The editors on show in this window, for views beside them that read or move in the same document. */
class CurrentEditors {
  readonly #editors = new Map<string, Editor>();
  readonly #listeners = new Set<() => void>();

  get(key: string): Editor | null {
    return this.#editors.get(key) ?? null;
  }

  /** The editor of that key, and those whose keys lie below it. */
  under(key: string): Editor[] {
    return [...this.#editors].flatMap(([each, editor]) =>
      each === key || each.startsWith(`${key}/`) ? [editor] : [],
    );
  }

  readonly set = (key: string, editor: Editor | null): void => {
    if (editor) this.#editors.set(key, editor);
    else this.#editors.delete(key);
    for (const tell of this.#listeners) tell();
  };

  readonly subscribe = (tell: () => void): (() => void) => {
    this.#listeners.add(tell);
    return () => this.#listeners.delete(tell);
  };
}

/** The editors of canvases' texts, by canvas id. */
export const currentContentEditors = new CurrentEditors();

/** The editors of proposed changes, by `actionItemsEditorKey`. */
export const currentActionItemsEditors = new CurrentEditors();

/** The editor of all action items of a canvas, or that of a single one. */
export function actionItemsEditorKey(canvasId: string, actionItemId?: string): string {
  return actionItemId ? `${canvasId}/${actionItemId}` : canvasId;
}

/** The editor that shows a canvas's text at this moment. */
export function useCurrentContentEditor(canvasId: string): Editor | null {
  return useSyncExternalStore(currentContentEditors.subscribe, () => currentContentEditors.get(canvasId));
}
