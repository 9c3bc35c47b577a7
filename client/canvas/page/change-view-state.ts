import type { PanelTabId } from "@/client/canvas/tabs/panel-item";
import type { CanvasViewState } from "./canvas-view-state";
import type { LayoutMode } from "./layout-mode";

/** Shows a tab, in a panel that opens for it. */
export function withPanelTab(state: CanvasViewState, tab: PanelTabId): CanvasViewState {
  const isOpen = state.openPanelTabs.includes(tab);
  return {
    ...withOpenPanel(state),
    activePanelTab: tab,
    openPanelTabs: isOpen ? state.openPanelTabs : [...state.openPanelTabs, tab],
  };
}

export function withOpenPanel(state: CanvasViewState): CanvasViewState {
  const layoutMode = state.layoutMode === "chat-only" ? "split" : state.layoutMode;
  return { ...state, layoutMode, mobilePanelOpen: true };
}

export function withLayoutMode(state: CanvasViewState, layoutMode: LayoutMode): CanvasViewState {
  return { ...state, layoutMode, mobilePanelOpen: layoutMode !== "chat-only" };
}

/** The tab that takes the place of a closed one comes into view. With the last one the panel closes. */
export function withoutPanelTab(state: CanvasViewState, tab: PanelTabId): CanvasViewState {
  const place = state.openPanelTabs.indexOf(tab);
  if (place < 0) return state;
  const left = state.openPanelTabs.toSpliced(place, 1);
  const neighbour = left[place] ?? left.at(-1);
  if (neighbour === undefined) {
    return { ...withLayoutMode(state, "chat-only"), activePanelTab: "canvas", openPanelTabs: ["canvas"] };
  }
  const activePanelTab = state.activePanelTab === tab ? neighbour : state.activePanelTab;
  return { ...state, activePanelTab, openPanelTabs: left };
}

/** Lets a tab show another item. If that has a tab already, no second one opens. */
export function withReplacedPanelTab(
  state: CanvasViewState,
  oldTab: PanelTabId,
  newTab: PanelTabId,
): CanvasViewState {
  const { openPanelTabs, activePanelTab } = state;
  const others = openPanelTabs.filter((tab) => tab !== newTab);
  return {
    ...state,
    activePanelTab: activePanelTab === oldTab ? newTab : activePanelTab,
    openPanelTabs: others.includes(oldTab)
      ? others.map((tab) => (tab === oldTab ? newTab : tab))
      : openPanelTabs,
  };
}

/** Opens an item that was chosen in the library. It takes the place of the library's tab. */
export function withLibraryItem(state: CanvasViewState, tab: PanelTabId): CanvasViewState {
  if (state.activePanelTab !== "library" || tab === "library") return withPanelTab(state, tab);
  if (!state.openPanelTabs.includes(tab)) return withReplacedPanelTab(state, "library", tab);
  return { ...withoutPanelTab(state, "library"), activePanelTab: tab };
}
