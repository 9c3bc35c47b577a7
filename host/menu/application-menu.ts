/*
 * Builds the application's menu as plain data. The state decides which items appear, and the
 * commands are what the items run when chosen. Nothing here keeps or watches the state: a changed
 * flag shows only after `applicationMenu` is called again and its result is installed. Items of
 * kind "standard" carry just a name and leave the behaviour to the platform, while "command" items
 * carry their own label and function.
 */
import type { MenuItem, StandardMenuItem } from "@/host/platform/menu";
import type { HostMessage } from "@/shared/bridge/channels";

/** What the menu asks other rooms of the host to do. */
export interface MenuCommands {
  /** Tells the main window's page. */
  tellPage(channel: PageCommand): void;
  /**
   * Handed to the menu item as a bare function, like the other commands without arguments, so an
   * implementation can't rely on `this`.
   */
  checkForUpdates(): void;
  newTab(): void;
  newWindow(): void;
  closeWindow(): void;
  /** Magnifies the focused page by so many steps. */
  zoom(steps: number): void;
  openProductSite(): void;
  hideApplication(): void;
  /** What "Close Korvel" does: the client goes on in the background. */
  closeApplication(): void;
  /** Quits once the user has agreed. */
  confirmQuit(): void;
}

/**
 * `Extract` keeps just the names that `HostMessage` also has. A channel renamed there drops out of
 * this type, and the `tellPage` call that still uses the old name stops compiling.
 */
export type PageCommand = Extract<
  HostMessage,
  | "open-settings"
  | "open-dev-settings"
  | "new-chat"
  | "new-memo"
  | "new-memo-with-recording"
  | "new-agent"
  | "open-shortcuts-help"
>;

export interface MenuState {
  readonly isMacOS: boolean;
  readonly isProduction: boolean;
  readonly isStaff: boolean;
  /**
   * Greys out the update item and changes its label, so a second check can't be chosen while one
   * runs.
   */
  readonly isCheckingForUpdates: boolean;
}

/** The quit that asks first, in this menu and in the tray's. */
export const QUIT_LABEL = "Quit Korvel...";

/**
 * One object shared by all the places that need a separator, so it must not be changed after the
 * menu is built.
 */
const SEPARATOR: MenuItem = { kind: "separator" };

export function applicationMenu(state: MenuState, commands: MenuCommands): MenuItem[] {
  return [
    menu("Korvel", korvelItems(state, commands)),
    menu("File", fileItems(commands)),
    standard("edit-menu"),
    menu("View", viewItems(commands)),
    menu("Window", [
      standard("minimize"),
      standard("zoom"),
      ...(state.isMacOS ? [SEPARATOR, standard("bring-all-to-front")] : []),
    ]),
    menu("Help", [
      command("Keyboard Shortcuts", () => commands.tellPage("open-shortcuts-help"), "CmdOrCtrl+Slash"),
      command("Learn More", commands.openProductSite),
    ]),
  ];
}

/**
 * Has the most cases. A production build on macOS for someone who isn't staff gets the hide items
 * and "Close Korvel", but no "Dev settings...". The same build on Windows gets neither, and the
 * platform's own quit item in place of "Close Korvel". The quit that asks first is there in each
 * case.
 */
function korvelItems(state: MenuState, commands: MenuCommands): MenuItem[] {
  const { isMacOS, isProduction, isStaff, isCheckingForUpdates } = state;
  // Hidden in just one case: a production build whose user isn't staff, or isn't yet known to be.
  const hasDevSettings = !isProduction || isStaff;
  return [
    standard("about"),
    {
      kind: "command",
      label: isCheckingForUpdates ? "Checking for Updates..." : "Check for Updates...",
      enabled: !isCheckingForUpdates,
      run: commands.checkForUpdates,
    },
    SEPARATOR,
    command("Settings...", () => commands.tellPage("open-settings"), "CmdOrCtrl+Comma"),
    ...(hasDevSettings
      ? [command("Dev settings...", () => commands.tellPage("open-dev-settings"), "CmdOrCtrl+D")]
      : []),
    SEPARATOR,
    ...(isMacOS
      ? [
          standard("services"),
          SEPARATOR,
          command("Hide Korvel", commands.hideApplication, "Command+H"),
          standard("hide-others"),
          standard("show-all"),
        ]
      : []),
    isMacOS && isProduction
      ? command("Close Korvel", commands.closeApplication, "Command+Q")
      : standard("quit"),
    SEPARATOR,
    command(QUIT_LABEL, commands.confirmQuit),
  ];
}

/**
 * Items for the page wrap `tellPage` in a function to fix its channel; the window and tab commands
 * take no arguments and are passed as they are.
 */
function fileItems(commands: MenuCommands): MenuItem[] {
  return [
    command("New Chat", () => commands.tellPage("new-chat"), "CmdOrCtrl+N"),
    command("New Canvas", () => commands.tellPage("new-memo"), "Alt+CmdOrCtrl+N"),
    command(
      "New Canvas with Recording",
      () => commands.tellPage("new-memo-with-recording"),
      "Shift+CmdOrCtrl+N",
    ),
    command("New Automation", () => commands.tellPage("new-agent"), "Shift+CmdOrCtrl+A"),
    SEPARATOR,
    command("New Tab", commands.newTab, "CmdOrCtrl+T"),
    command("New Window", commands.newWindow),
    SEPARATOR,
    command("Close Window", commands.closeWindow, "Shift+CmdOrCtrl+W"),
  ];
}

/**
 * Zooming in and out goes through the commands instead of standard items, so the step size and the
 * limits are decided where `zoom` is implemented.
 */
function viewItems(commands: MenuCommands): MenuItem[] {
  return [
    standard("reload"),
    standard("force-reload"),
    standard("toggle-developer-tools"),
    SEPARATOR,
    standard("actual-size"),
    command("Zoom In", () => commands.zoom(1), "CmdOrCtrl+Plus"),
    command("Zoom Out", () => commands.zoom(-1), "CmdOrCtrl+Minus"),
    SEPARATOR,
    standard("toggle-full-screen"),
  ];
}

function menu(label: string, items: MenuItem[]): MenuItem {
  return { kind: "menu", label, items };
}

function standard(item: StandardMenuItem): MenuItem {
  return { kind: "standard", item };
}

/**
 * Leaves `enabled` unset. An item that can be greyed out has to be written out in full, as the one
 * for updates is.
 */
function command(label: string, run: () => void, accelerator?: string): MenuItem {
  return { kind: "command", label, run, accelerator };
}
