/**
 * Where focus goes when a dialog closes that may have been opened in a menu. The menu has stayed open, but the entry that
 * had the focus may be gone with its submenu.
 */
export function focusOpenMenu(): HTMLElement | true {
  return document.querySelector<HTMLElement>('[role="menu"]') ?? true;
}
