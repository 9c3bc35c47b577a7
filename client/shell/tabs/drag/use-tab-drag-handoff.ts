import { type RefObject, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { useShowTab } from "@/client/shell/tabs/bar/use-show-tab";
import { useTabStore } from "@/client/shell/tabs/store/use-tabs";
import type { Tab } from "@/shared/bridge/payloads/tabs";
import { glide } from "./glide";
import { layoutOf } from "./strip-layout";
import { placeInStrip, type StripPlace } from "./strip-places";

interface PlacedTab {
  readonly tab: Tab;
  readonly index: number;
}

/** Takes in the tabs that are dragged here from other windows. Answers the one that the pointer still holds. */
export function useTabDragHandoff(dragAreaRef: RefObject<HTMLElement | null>): string | undefined {
  const tabs = useTabStore();
  const showTab = useShowTab();
  const [handoffTabId, setHandoffTabId] = useState<string>();
  /** The release may be heard here before the host says that the tab was dropped here. */
  const removedPreview = useRef<PlacedTab>(undefined);

  const endHandoff = () => {
    const previewId = tabs.getPreviewTabId();
    if (previewId !== null) {
      const index = tabs.getTabs().findIndex(({ id }) => id === previewId);
      const tab = tabs.getTabs()[index];
      removedPreview.current = tab && { tab, index };
      tabs.removeTab(previewId);
      tabs.setPreviewTabId(null);
    }
    const strip = dragAreaRef.current;
    if (strip && handoffTabId) glide(layoutOf(strip).cards, () => drawAt(strip, handoffTabId, 0));
    setHandoffTabId(undefined);
  };

  useBridgeEvent("tab-drag:insert", ({ tab, localX, withHandoff, isPreview }) => {
    removedPreview.current = undefined;
    const index = dragAreaRef.current ? placeAt(dragAreaRef.current, localX).index : tabs.getTabs().length;
    const inserted = tabs.insertTab(tab, index, { activate: !isPreview, persist: !isPreview });
    if (!inserted) return;
    if (isPreview) tabs.setPreviewTabId(inserted.id);
    else showTab(inserted);
    if (withHandoff) setHandoffTabId(inserted.id);
  });
  useBridgeEvent("tab-drag:handoff-move", ({ localX }) => {
    const strip = dragAreaRef.current;
    if (!strip || !handoffTabId || !tabs.getTabs().some(({ id }) => id === handoffTabId)) return;
    const { index, start, left } = placeAt(strip, localX, handoffTabId);
    const move = () =>
      tabs.moveTab(handoffTabId, index, { persist: handoffTabId !== tabs.getPreviewTabId() });
    if (tabs.getTabs()[index]?.id !== handoffTabId) {
      const others = layoutOf(strip).cards.filter(({ dataset }) => dataset.tabId !== handoffTabId);
      glide(others, () => flushSync(move));
    }
    drawAt(strip, handoffTabId, left - start, index === tabs.getTabs().length - 1);
  });
  useBridgeEvent("tab-drag:handoff-end", () => {
    const previewId = tabs.getPreviewTabId();
    const removed = removedPreview.current;
    removedPreview.current = undefined;
    const dropped =
      previewId === null
        ? removed && tabs.insertTab(removed.tab, removed.index, { activate: true })
        : tabs.commitPreviewTab(previewId);
    if (dropped) showTab(dropped);
    endHandoff();
  });
  useBridgeEvent("tab-drag:preview-clear", endHandoff);
  useLayoutEffect(() => {
    if (handoffTabId === undefined) return undefined;
    window.addEventListener("pointerup", endHandoff);
    return () => window.removeEventListener("pointerup", endHandoff);
  });
  return handoffTabId;
}

/** Where in the strip the pointer holds a tab by its middle: the one that stands there already, or one to come. */
function placeAt(strip: HTMLElement, localX: number, tabId?: string): StripPlace {
  const { cards, widths, gap, left } = layoutOf(strip);
  const held = cards.findIndex((card) => card.dataset.tabId === tabId);
  const width = widths.at(held) ?? 0;
  const x = localX - width / 2 - left + strip.scrollLeft;
  return placeInStrip(x, held < 0 ? widths : widths.toSpliced(held, 1), gap);
}

/** Written past React: the pointer moves more often than a window is worth drawing. */
function drawAt(strip: HTMLElement, tabId: string, offset: number, isLast = false): void {
  const card = strip.querySelector<HTMLElement>(`[data-tab-id="${CSS.escape(tabId)}"]`);
  if (card) card.style.translate = offset === 0 ? "" : `${offset}px`;
  // The button for a new tab keeps to the last one.
  strip.parentElement?.style.setProperty("--new-tab-shift", `${isLast ? offset : 0}px`);
}
