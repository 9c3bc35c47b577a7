import firstDrawings from "virtual:first-icon-drawings";
import { useSyncExternalStore } from "react";
import type { IconName } from "./registry";

type Drawings = typeof firstDrawings;

let furtherDrawings: Drawings | undefined;
let loading: Promise<void> | undefined;
const waiting = new Set<() => void>();

/** The shape of an icon. While further drawings are on their way, a filled one is outlined, an unknown one empty. */
export function useIconShape(name: IconName, filled: boolean): string {
  const drawings = useSyncExternalStore(subscribe, () => furtherDrawings);
  const style = filled ? 1 : 0;
  const shape = firstDrawings[name]?.[style] ?? drawings?.[name]?.[style];
  if (!shape) void loadFurtherIcons();
  return shape ?? iconShape(name);
}

/** The outlined shape of an icon; empty for further ones that aren't there yet. */
export function iconShape(name: IconName): string {
  return (firstDrawings[name] ?? furtherDrawings?.[name])?.[0] ?? "";
}

/** Fetches the further drawings; whoever offers icons to choose from calls it before opening. */
export function loadFurtherIcons(): Promise<void> {
  loading ??= import("virtual:further-icon-drawings").then(
    (module) => {
      furtherDrawings = module.default;
      for (const notify of waiting) notify();
    },
    () => {
      // Icons never stand alone for what they say: the next one that is drawn tries again.
      loading = undefined;
    },
  );
  return loading;
}

function subscribe(notify: () => void): () => void {
  waiting.add(notify);
  return () => waiting.delete(notify);
}
