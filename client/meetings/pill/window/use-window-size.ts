/*
 * Gives a component the window's inner width and height and renders it again on resize; both reads
 * share one subscribe function outside the component, so no render subscribes anew.
 */
import { useSyncExternalStore } from "react";

export function useWindowSize(): { readonly width: number; readonly height: number } {
  const width = useSyncExternalStore(followSize, () => window.innerWidth);
  const height = useSyncExternalStore(followSize, () => window.innerHeight);
  return { width, height };
}

function followSize(onChange: () => void): () => void {
  window.addEventListener("resize", onChange);
  return () => window.removeEventListener("resize", onChange);
}
