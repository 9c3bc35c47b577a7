/*
 * Tells which keys the windows have to report, and runs what belongs to a reported key. The
 * application menu is stored with its standard entries already replaced, and onChange then signals
 * that accelerators() may answer differently. A key handed to press() is compared with the global
 * shortcuts first and the menu's commands second.
 */
import type { MenuItem, StandardMenuItem } from "../menu";
import type { SystemInfo } from "../platform";
import { parseAccelerator } from "../shell/accelerators";
import { commandsWithKeys, ShellMenus } from "../shell/shell-menus";
import type { ShellShortcuts } from "../shell/shell-shortcuts";
import type { PageKey } from "../window";

/** The browser magnifies pages by these itself, better than a page could. */
const ZOOM_KEYS = new Set(["+", "-"]);

/** Menus whose keys work while one of the client's windows has the focus. So do global shortcuts, there only. */
export class WindowKeys extends ShellMenus {
  readonly #system: SystemInfo["name"];
  readonly #shortcuts: ShellShortcuts;
  readonly #onChange: () => void;
  readonly #standardItem: (item: StandardMenuItem) => MenuItem;

  constructor(
    system: SystemInfo["name"],
    shortcuts: ShellShortcuts,
    standardItem: (item: StandardMenuItem) => MenuItem,
    onChange: () => void,
  ) {
    super();
    this.#system = system;
    this.#shortcuts = shortcuts;
    this.#standardItem = standardItem;
    this.#onChange = onChange;
  }

  override setApplicationMenu(menus: readonly MenuItem[]): void {
    // Stored before onChange runs, so that a listener that asks for the accelerators gets those of
    // the new menu.
    super.setApplicationMenu(menus.map((item) => this.#withStandardItems(item)));
    this.#onChange();
  }

  accelerators(): readonly PageKey[] {
    return [...this.#commands().keys(), ...this.#shortcuts.all()].flatMap((accelerator) => {
      const key = parseAccelerator(accelerator, this.#system);
      return key && !ZOOM_KEYS.has(key.key) ? [key] : [];
    });
  }

  press(key: PageKey): void {
    const isPressed = (accelerator: string) => {
      const known = parseAccelerator(accelerator, this.#system);
      // Spreading known first gives both texts the same order of properties, without which equal
      // keys could differ as JSON. Properties that key lacks count as matching.
      return known !== undefined && JSON.stringify(known) === JSON.stringify({ ...known, ...key });
    };
    const shortcut = this.#shortcuts.all().find(isPressed);
    if (shortcut) this.#shortcuts.press(shortcut);
    else [...this.#commands()].find(([accelerator]) => isPressed(accelerator))?.[1]();
  }

  #withStandardItems(item: MenuItem): MenuItem {
    if (item.kind === "standard") return this.#standardItem(item.item);
    if (item.kind !== "menu") return item;
    // Copies the menu at each level, so the caller's items stay unchanged.
    return { ...item, items: item.items.map((each) => this.#withStandardItems(each)) };
  }

  #commands(): Map<string, () => void> {
    const enabled = commandsWithKeys(this.applicationMenu).filter((item) => item.enabled !== false);
    // Of two commands with the same accelerator text, the later one wins. A command without run
    // still takes its key, and does nothing.
    return new Map(enabled.map(({ accelerator = "", run = () => {} }) => [accelerator, run]));
  }
}
