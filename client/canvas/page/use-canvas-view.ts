/*
 * Holds the view state of one canvas in React state and writes it to page storage once it has
 * changed. What was stored is read on the first render; from then on each returned function
 * derives the next state from the present one, and the effect saves the result.
 */
import { useEffect, useState } from "react";
import type { Canvas } from "@/api/types";
import type { PanelTabId } from "@/client/canvas/tabs/panel-item";
import { getCachedCanvas } from "@/client/core/queries/canvases";
import { setStorageItem } from "@/client/core/storage/page-storage";
import { type CanvasViewState, canvasViewStateKey, readCanvasViewState } from "./canvas-view-state";
import {
  withLayoutMode,
  withLibraryItem,
  withOpenPanel,
  withoutPanelTab,
  withPanelTab,
  withReplacedPanelTab,
} from "./change-view-state";
import type { LayoutMode } from "./layout-mode";

export type CanvasView = ReturnType<typeof useCanvasView>;

/** The layout of a canvas's page and what is open in its panel, as this person left it. */
export function useCanvasView(canvas: Canvas, initialLayoutMode: LayoutMode | undefined) {
  // Read on the first render only, so a caller that turns to another canvas has to mount this hook
  // anew.
  const [first] = useState(() => {
    // What the page is given has no text.
    const stored = readCanvasViewState(getCachedCanvas(canvas.id) ?? canvas);
    // A layout asked for from outside wins over the stored one, but as part of the starting state
    // it isn't saved until something else changes.
    return initialLayoutMode ? withLayoutMode(stored, initialLayoutMode) : stored;
  });
  const [state, setState] = useState<CanvasViewState>(first);
  // Compared by identity: the starting object itself is never written.
  useEffect(() => {
    // A canvas that was only looked at leaves nothing behind.
    if (state !== first) setStorageItem({ key: canvasViewStateKey(canvas.id), value: state });
  }, [canvas.id, state, first]);

  return {
    ...state,
    openPanel: () => setState(withOpenPanel),
    closePanel: () => setState((known) => withLayoutMode(known, "chat-only")),
    setLayoutMode: (mode: LayoutMode) => setState((known) => withLayoutMode(known, mode)),
    openPanelTab: (tab: PanelTabId) => setState((known) => withPanelTab(known, tab)),
    openLibraryItem: (tab: PanelTabId) => setState((known) => withLibraryItem(known, tab)),
    closePanelTab: (tab: PanelTabId) => setState((known) => withoutPanelTab(known, tab)),
    replacePanelTab: (oldTab: PanelTabId, newTab: PanelTabId) =>
      setState((known) => withReplacedPanelTab(known, oldTab, newTab)),
  };
}
