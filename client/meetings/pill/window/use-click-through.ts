import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { closeAllOverlays } from "@/client/kit/menus/overlay-close";
import { isOver } from "./content-placement";

/** Marks what takes the pointer: all else in the window belongs to what lies behind it. */
export const CONTENT_MARK = { "data-window-content": "" };
const CONTENT = "[data-window-content], [role='menu']";

/** The way from a button to its menu leads over the gap between them. */
const LEAVE_MS = 400;

/**
 * Lets clicks through wherever the window shows nothing. A pointer that stays away is in another application, so what was
 * opened with it closes. The host shows a window that lets clicks through.
 */
export function useClickThrough(isVisible: boolean): void {
  useEffect(() => {
    if (!isVisible) return undefined;
    let isOverContent = false;
    let leaving: ReturnType<typeof setTimeout> | undefined;
    const change = (isOverNow: boolean) => {
      if (isOverNow === isOverContent) return;
      isOverContent = isOverNow;
      appBridge.send("transcription-window:set-ignore-mouse-events", { ignore: !isOverNow });
      clearTimeout(leaving);
      if (!isOverNow) leaving = setTimeout(closeAllOverlays, LEAVE_MS);
    };
    const follow = (event: MouseEvent) => {
      // Whoever drags the window, or selects text, still has it in hand beside its content.
      if (event.buttons === 0) {
        change([...document.querySelectorAll(CONTENT)].some((element) => isOver(element, event)));
      }
    };
    const leave = () => change(false);
    window.addEventListener("mousemove", follow);
    window.addEventListener("mouseup", follow);
    document.documentElement.addEventListener("mouseleave", leave);
    return () => {
      clearTimeout(leaving);
      window.removeEventListener("mousemove", follow);
      window.removeEventListener("mouseup", follow);
      document.documentElement.removeEventListener("mouseleave", leave);
    };
  }, [isVisible]);
}
