import firstDrawings from "virtual:first-icon-drawings";
import { useSyncExternalStore } from "react";
import type { IconName } from "./registry";

type Drawings = Record<string, [outlined: string, filled: string]>;

let furtherDrawings: Drawings | undefined;
let loading: Promise<void> | undefined;
const waiting = new Set<() => void>();

/** The shape of an icon; empty while the further drawings are on their way. */
export function useIconShape(name: IconName, filled: boolean): string {
  const drawings = useSyncExternalStore(subscribe, () => furtherDrawings);
  const drawing = firstDrawings[name] ?? drawings?.[name];
  if (!drawing) void loadFurtherIcons();
  return drawing?.[filled ? 1 : 0] ?? "";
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
