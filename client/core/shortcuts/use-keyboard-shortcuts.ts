import { useEffect, useEffectEvent } from "react";
import { isMacPlatform } from "@/client/core/device/device";
import type { ShortcutBinding } from "./bindings";
import { matchShortcut } from "./match-shortcut";

type Bindings = ShortcutBinding | readonly (ShortcutBinding | undefined)[] | undefined;

/**
 * Listens for the given shortcuts as long as the view is shown. Earlier bindings win. Shortcuts that don't exist
 * here, for which `getShortcutBinding` answers nothing, may stay in the list.
 */
export function useKeyboardShortcuts(bindings: Bindings): void {
  const handleKeyDown = useEffectEvent((event: KeyboardEvent) => {
    const present = [bindings].flat().filter((binding) => binding !== undefined);
    const binding = matchShortcut(event, present, isMacPlatform());
    if (!binding) return;
    if (binding.preventDefault) event.preventDefault();
    binding.callback(event);
  });

  useEffect(() => {
    const listen = (event: KeyboardEvent) => handleKeyDown(event);
    document.addEventListener("keydown", listen);
    return () => document.removeEventListener("keydown", listen);
  }, []);
}
