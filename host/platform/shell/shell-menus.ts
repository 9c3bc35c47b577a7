import type { MenuItem } from "../menu";
import type { Menus, TrayImage, TrayItem } from "../platform";

export interface ShellTrayItem extends TrayItem {
  readonly image: TrayImage;
  readonly title: string;
  readonly tooltip: string;
  readonly menu: readonly MenuItem[];
}

/** Application menu and tray as state that can be read and chosen from. */
export class ShellMenus implements Menus {
  applicationMenu: readonly MenuItem[] = [];
  tray: readonly ShellTrayItem[] = [];
  /** The menu that was last shown at the pointer. */
  popUpMenu: readonly MenuItem[] = [];

  setApplicationMenu(menus: readonly MenuItem[]): void {
    this.applicationMenu = menus;
  }

  addTrayItem(image: TrayImage): TrayItem {
    const item = {
      image,
      title: "",
      tooltip: "",
      menu: [] as readonly MenuItem[],
      setImage: (next: TrayImage) => {
        item.image = next;
      },
      setTitle: (title: string) => {
        item.title = title;
      },
      setTooltip: (text: string) => {
        item.tooltip = text;
      },
      setMenu: (items: readonly MenuItem[]) => {
        item.menu = items;
      },
      remove: () => {
        this.tray = this.tray.filter((other) => other !== item);
      },
    };
    this.tray = [...this.tray, item];
    return item;
  }
}

/** Finds the command under a path of labels such as ["File", "New Chat"]. */
export function findCommand(
  items: readonly MenuItem[],
  path: readonly string[],
): Extract<MenuItem, { kind: "command" }> | undefined {
  const [label, ...rest] = path;
  for (const item of items) {
    if (item.kind === "menu" && item.label === label) {
      const found = findCommand(item.items, rest);
      if (found) return found;
    }
    if (item.kind === "command" && item.label === label && rest.length === 0) return item;
  }
  return undefined;
}

/** Runs the command under the path of labels. False when there is none or it is disabled. */
export function chooseCommand(items: readonly MenuItem[], path: readonly string[]): boolean {
  const command = findCommand(items, path);
  if (!command || command.enabled === false || !command.run) return false;
  command.run();
  return true;
}

/** Every command that has keys of its own, submenus included. */
export function commandsWithKeys(items: readonly MenuItem[]): Extract<MenuItem, { kind: "command" }>[] {
  return items.flatMap((item) => {
    if (item.kind === "menu") return commandsWithKeys(item.items);
    return item.kind === "command" && item.accelerator ? [item] : [];
  });
}
