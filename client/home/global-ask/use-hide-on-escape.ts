import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";

/** Escape hides the window, whatever it shows. What is open in it, such as a menu, closes first. */
export function useHideOnEscape(): void {
  useEffect(() => {
    const hide = (event: KeyboardEvent) => {
      if (event.key !== "Escape" || event.defaultPrevented) return;
      event.preventDefault();
      appBridge.send("global-ask-window:hide");
    };
    window.addEventListener("keydown", hide);
    return () => window.removeEventListener("keydown", hide);
  }, []);
}
