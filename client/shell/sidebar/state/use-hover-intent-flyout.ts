/*
 * Binds a hover intent, which lives outside React, to a component: props carry pointer, key and
 * focus events into it, and a store subscription brings its open state back.
 */
import {
  type KeyboardEvent,
  type PointerEvent,
  useEffect,
  useId,
  useState,
  useSyncExternalStore,
} from "react";
import { useHasHoverPointer } from "@/client/core/ui/use-media-query";
import { createHoverIntent, type OpenSlot } from "./hover-intent";

/** A panel that shows while the pointer rests on its trigger or on itself. */
export type SidebarFlyout = ReturnType<typeof useHoverIntentFlyout>;

export function useHoverIntentFlyout(enabled: boolean, openSlot: OpenSlot) {
  const panelId = useId();
  const hasHoverPointer = useHasHoverPointer();
  const [intent] = useState(() => createHoverIntent(openSlot));
  // Turning the flyout off hides it in this same render, before the effect below closes the
  // intent.
  const isOpen = useSyncExternalStore(intent.subscribe, intent.isOpen) && enabled;

  useEffect(() => {
    if (!enabled) intent.close();
    // On unmount this drops a pending timer and frees the shared slot.
    return () => intent.close();
  }, [enabled, intent]);
  // An effect runs once the panel is shown, which is when it can take the focus.
  useEffect(() => (isOpen ? intent.watchPage() : undefined), [isOpen, intent]);

  return {
    enabled,
    isOpen,
    close: intent.close,
    triggerProps: {
      ref: intent.setTrigger,
      "aria-controls": panelId,
      "aria-expanded": isOpen,
      onPointerEnter: ({ pointerType, buttons }: PointerEvent) => {
        // Touch and a drag with a button held open nothing.
        if (enabled && hasHoverPointer && pointerType === "mouse" && buttons === 0) intent.enterTrigger();
      },
      onPointerLeave: intent.leaveTrigger,
      onKeyDown: (event: KeyboardEvent) => {
        if (!enabled || event.key !== "ArrowRight") return;
        event.preventDefault();
        intent.openWithFocus();
      },
    },
    panelProps: {
      id: panelId,
      ref: intent.setPanel,
      tabIndex: -1,
      onPointerEnter: intent.enterPanel,
      onPointerLeave: intent.leavePanel,
      onPointerDownCapture: intent.pressPanel,
      onFocusCapture: intent.focusPanel,
      onBlurCapture: intent.blurPanel,
    },
  };
}
