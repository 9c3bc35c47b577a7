/*
 * Builds menu items for standard entries such as Quit, Reload or the Edit menu. Entries about a
 * page or window look for their window when they are run, so a menu can be built before any window
 * is open. Entries without a case of their own become disabled commands that show just a label.
 */
import { env } from "@/shared/env/host-env";
import type { MenuItem, StandardMenuItem } from "../menu";
import type { Application, Dialogs } from "../platform";
import type { NativeWindow, Windows } from "../window";

interface StandardMenuOptions {
  readonly application: Application;
  readonly dialogs: Dialogs;
  readonly windows: Windows;
}

/** Carries out the entries that other desktops bring along. What only they can do stays disabled. */
export function standardMenuItem(
  item: StandardMenuItem,
  { application, dialogs, windows }: StandardMenuOptions,
): MenuItem {
  // Takes the focused window, else the first visible one. With neither, the command does nothing.
  const inWindow = (run: (window: NativeWindow) => void) => () => {
    const window = windows.focused() ?? windows.all().find((each) => each.isVisible());
    if (window) run(window);
  };
  // The name goes into the script as it stands, so it must be a plain execCommand name without
  // quotes.
  const editing = (label: string, name: string) =>
    command(
      label,
      inWindow(({ page }) => void page.run(`document.execCommand("${name}")`)),
    );
  const reload = inWindow(({ page }) => page.reload());

  switch (item) {
    case "about":
      return command("About Korvel", () => {
        void dialogs.showMessage({ type: "info", message: "Korvel", detail: `Version ${env.VERSION}` });
      });
    case "quit":
      return command("Quit", () => application.quit(), "CmdOrCtrl+Q");
    case "reload":
      return command("Reload", reload);
    case "force-reload":
      return command("Force Reload", reload);
    case "actual-size":
      return command(
        "Actual Size",
        inWindow(({ page }) => page.setZoomFactor(1)),
      );
    case "minimize":
      return command(
        "Minimize",
        inWindow((window) => window.minimize()),
      );
    case "zoom":
      return command(
        "Zoom",
        inWindow((window) => (window.isMaximized() ? window.unmaximize() : window.maximize())),
      );
    case "edit-menu": {
      const items = [
        editing("Undo", "undo"),
        editing("Redo", "redo"),
        { kind: "separator" } as const,
        editing("Cut", "cut"),
        editing("Copy", "copy"),
        editing("Paste", "paste"),
        editing("Select All", "selectAll"),
      ];
      return { kind: "menu", label: "Edit", items };
    }
    default:
      // Here the type of item is narrowed to what no case took, so a new entry needs a case above
      // or a label below.
      return { kind: "command", label: LABELS[item], enabled: false };
  }
}

const LABELS = {
  services: "Services",
  "hide-others": "Hide Others",
  "show-all": "Show All",
  "toggle-developer-tools": "Toggle Developer Tools",
  "toggle-full-screen": "Toggle Full Screen",
  "bring-all-to-front": "Bring All to Front",
} as const;

function command(label: string, run: () => void, accelerator?: string): MenuItem {
  // Without an accelerator the property is left out rather than set to undefined.
  return { kind: "command", label, run, ...(accelerator && { accelerator }) };
}
