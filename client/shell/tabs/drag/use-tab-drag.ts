import { type PointerEvent, type RefObject, useEffect, useRef } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { useShowTab } from "@/client/shell/tabs/bar/use-show-tab";
import { useTabStore } from "@/client/shell/tabs/store/use-tabs";
import type { Tab } from "@/shared/bridge/payloads/tabs";
import { followDrag } from "./follow-drag";
import { TabDrag } from "./tab-drag";

const TAB_DRAG_DISTANCE = 4;
const WINDOW_DRAG_DISTANCE = 4;

export interface TabDragProps {
  readonly tab: Tab;
  /** The strip with its tabs. */
  readonly dragAreaRef: RefObject<HTMLElement | null>;
  /** Told of the tab that has left the strip, and of its return. */
  readonly onTearOffChange: (tabId: string | undefined) => void;
}

/**
 * Answers what a press on a tab's card does. Along the strip the tab changes its place; pulled out of it, it goes to
 * another window or gets its own. The window's only tab takes the window along.
 */
export function useTabDrag({ tab, dragAreaRef, onTearOffChange }: TabDragProps, isAlone: boolean) {
  const tabs = useTabStore();
  const showTab = useShowTab();
  const breakOff = useRef<() => void>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: with a second tab the window isn't dragged by this one.
  useEffect(() => () => breakOff.current?.(), [isAlone]);

  const onSingleTabWindowDragStart = (event: PointerEvent<HTMLElement>) =>
    followDrag(event.currentTarget, event.nativeEvent, WINDOW_DRAG_DISTANCE, {
      start: () => appBridge.send("tab-drag:begin-window"),
      end: (pointer) => appBridge.send("tab-drag:end-window", { commit: pointer !== undefined }),
    });
  const startTabDrag = ({ currentTarget: card, nativeEvent: press }: PointerEvent<HTMLElement>) => {
    let drag: TabDrag | undefined;
    return followDrag(card, press, TAB_DRAG_DISTANCE, {
      start: () => {
        const strip = dragAreaRef.current;
        if (!strip) return;
        drag = new TabDrag({ tabs, tab, card, strip, press, onTearOffChange, showTab });
        tabs.setIsDraggingTab(true);
      },
      move: (pointer) => drag?.onTabDragMove(pointer),
      end: (pointer) => {
        tabs.setIsDraggingTab(false);
        void drag?.end(pointer);
      },
    });
  };

  return (event: PointerEvent<HTMLElement>) => {
    if (event.button !== PRIMARY_BUTTON || event.ctrlKey) return;
    breakOff.current = isAlone ? onSingleTabWindowDragStart(event) : startTabDrag(event);
  };
}
