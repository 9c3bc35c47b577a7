/*
 * Turns the shortcut table into bindings that views listen with and into rows for the help. Both
 * go through `getShortcutBinding`, so in a browser an entry meant for the desktop gets neither.
 * The device is looked up on each call unless the caller passes it.
 */
import { isDesktopApp, isMacPlatform } from "@/client/core/device/device";
import { KEYBOARD_SHORTCUTS, type ShortcutBinding, type ShortcutEntry, type ShortcutId } from "./bindings";

export interface HelpShortcut {
  readonly name: ShortcutId;
  readonly label: string;
  readonly binding: ShortcutBinding;
}

const doNothing = () => {};

/** The shortcut of that name with the caller's action, or nothing when its keys belong to the browser here. */
export function getShortcutBinding(
  id: ShortcutId,
  callback: ShortcutBinding["callback"] = doNothing,
  isDesktop = isDesktopApp(),
): ShortcutBinding | undefined {
  // Leaves the help's fields out of the binding.
  const { display, showInHelp, ...binding }: ShortcutEntry = KEYBOARD_SHORTCUTS[id];
  // Compared with false because an absent value means supported.
  if (binding.isSupportedOnWeb === false && !isDesktop) return undefined;
  return { ...binding, callback };
}

export function isShortcutId(name: string | undefined): name is ShortcutId {
  // Own names only, so "toString" is no shortcut.
  return name !== undefined && Object.hasOwn(KEYBOARD_SHORTCUTS, name);
}

/** What the shortcuts help lists on this device. */
export function listHelpShortcuts(isDesktop = isDesktopApp(), isMac = isMacPlatform()): HelpShortcut[] {
  const otherPlatform = isMac ? "other" : "mac";
  return (Object.keys(KEYBOARD_SHORTCUTS) as ShortcutId[]).flatMap((name) => {
    const { showInHelp = true, display, description }: ShortcutEntry = KEYBOARD_SHORTCUTS[name];
    const label = display?.label ?? description;
    const binding = getShortcutBinding(name, doNothing, isDesktop);
    // An entry without a platform passes on both.
    if (!binding || !showInHelp || !label || display?.platform === otherPlatform) return [];
    return [{ name, label, binding }];
  });
}
