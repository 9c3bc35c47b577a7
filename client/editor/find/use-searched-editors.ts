/*
 * Gives React a live list of a canvas's editors. The hook keeps one registry for each canvas id:
 * its subscribe listens to both stores of current editors, and its read gathers the editors that
 * exist and aren't destroyed.
 */
import type { Editor } from "@tiptap/core";
import { useMemo, useSyncExternalStore } from "react";
import {
  currentActionItemsEditors,
  currentContentEditors,
} from "@/client/editor/canvas-editor/current-editors";

/** The editors of a canvas in the order in which they are searched: its text, then its action items. */
export function useSearchedEditors(canvasId: string): readonly Editor[] {
  const registry = useMemo(() => {
    let known: readonly Editor[] = [];
    return {
      subscribe(tell: () => void) {
        const ends = [currentContentEditors.subscribe(tell), currentActionItemsEditors.subscribe(tell)];
        return () => {
          for (const end of ends) end();
        };
      },
      read() {
        const found = [currentContentEditors.get(canvasId), ...currentActionItemsEditors.under(canvasId)];
        const editors = found.filter((editor) => editor !== null && !editor.isDestroyed);
        const isSame =
          editors.length === known.length && editors.every((each, index) => each === known[index]);
        // React compares what read answers by identity, and a new array at each call would make it
        // render without end. The known one therefore stays until an editor comes, goes or changes
        // its place.
        if (!isSame) known = editors as Editor[];
        return known;
      },
    };
  }, [canvasId]);
  return useSyncExternalStore(registry.subscribe, registry.read);
}
