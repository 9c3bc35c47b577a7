import type { DesktopAction, DesktopMenuItem, DesktopState } from "@/shared/local-service/desktop-control";
import type { MenuItem } from "../menu";
import type { ProgramStart, SystemInfo } from "../platform";
import type { ShellApplication } from "../shell/shell-application";
import { chooseCommand, type ShellMenus } from "../shell/shell-menus";
import type { ShellShortcuts } from "../shell/shell-shortcuts";
import type { ShellUpdates } from "../shell/shell-updates";
import type { Windows } from "../window";
import type { DesktopDriver } from "./desktop-driver";
import type { GrantedPermissions } from "./granted-permissions";
import type { ChromiumPower } from "./machine";
import type { MicrophoneUse } from "./microphone-use";
import type { PageNotifications } from "./page-notifications";
import type { SoundFile } from "./sound-file";

/**
 * What the desk reads its state from and passes actions on to. It keeps no copy, so each answer
 * shows how these parts stand at that moment.
 */
export interface ControlDeskOptions {
  readonly system: SystemInfo;
  readonly application: ShellApplication;
  readonly menus: ShellMenus;
  readonly shortcuts: ShellShortcuts;
  readonly notifications: PageNotifications;
  readonly power: ChromiumPower;
  readonly granted: GrantedPermissions;
  readonly driver: DesktopDriver;
  readonly sound: SoundFile;
  readonly microphoneUse: MicrophoneUse;
  readonly updates: ShellUpdates;
  readonly windows: Windows;
}

const LINK = /^[a-z][a-z\d+.-]*:\/\//i;

/** The parts of the desktop that no browser window has, to be seen and used from elsewhere. */
export class ControlDesk {
  readonly #options: ControlDeskOptions;

  constructor(options: ControlDeskOptions) {
    this.#options = options;
  }

  /**
   * A POST carries one action and is answered with the state after it; any other method only reads
   * the state. After "quit" the answer still shows the state before the client ends. A body that
   * isn't JSON makes the promise reject.
   */
  async answer(request: Request): Promise<Response> {
    if (request.method === "POST") {
      // A plain form of a foreign page can't send this type, so it needs the address and a permission it won't get.
      if (request.headers.get("Content-Type") !== "application/json") {
        // The comparison is exact, so "application/json; charset=utf-8" is turned down as well.
        return new Response(null, { status: 415 });
      }
      const action = (await request.json()) as DesktopAction;
      // Later, so that the answer is on its way before the action can end the process.
      if (action.kind === "quit") setImmediate(() => this.#options.application.quit());
      else this.#act(action);
    }
    return Response.json(this.#state());
  }

  /** As the system hands a link to the client. */
  openLink(address: string): void {
    const { system, application } = this.#options;
    // macOS tells the address by itself. Elsewhere it comes as the arguments of a second start,
    // behind the executable, and the listener has to find it there.
    if (system.name === "macos") application.emit("open-address", { address });
    else {
      const { workingFolder } = application.start;
      application.emit("second-instance", { arguments: [application.executable, address], workingFolder });
    }
  }

  /** What the client was started for. Other systems leave the link among the start's arguments. */
  openFirstLink(): void {
    const { system, application } = this.#options;
    const address = linkOf(application.start);
    if (address && system.name === "macos") application.emit("open-address", { address });
  }

  #startAgain(start: ProgramStart): void {
    const { system, application } = this.#options;
    application.emit("second-instance", start);
    if (system.name !== "macos") return;
    // There the system hands the link over, or brings the running client forward, instead of starting another.
    const address = linkOf(start);
    if (address) application.emit("open-address", { address });
    else application.emit("activate", undefined);
  }

  #state(): DesktopState {
    const {
      application,
      menus,
      shortcuts,
      notifications,
      updates,
      windows,
      granted,
      driver,
      sound,
      microphoneUse,
    } = this.#options;
    // Notifications keep the order of `shown`, because "click-notification" names one by its index
    // in that list. Leaving some out or sorting them here would make a click reach the wrong one.
    return {
      tray: menus.tray.map(({ image, title, tooltip, menu }) => ({
        image,
        title,
        tooltip,
        menu: menu.map(describe),
      })),
      applicationMenu: menus.applicationMenu.map(describe),
      popUpMenu: menus.popUpMenu.map(describe),
      dock: { isVisible: application.isDockIconVisible(), badgeCount: application.badgeCount },
      opensAtLogin: application.loginItem.isEnabled(),
      globalShortcuts: shortcuts.all(),
      updates: updates.state(),
      recordingAccess: granted.access,
      controlAccess: granted.access,
      driverFault: driver.fault,
      microphone: sound.defaultInput()?.name ?? null,
      microphoneHolders: microphoneUse.holders,
      notifications: notifications.shown.map(({ title, body = "" }) => ({ title, body })),
      windows: windows.all().map((window) => ({
        id: window.id,
        address: window.page.address(),
        isVisible: window.isVisible(),
        isFocused: window.isFocused(),
      })),
    };
  }

  /**
   * Runs to its end before `answer` reads the state, so whatever an action changes at once is
   * already in the response. "quit" is kept out by the type, since `answer` has to delay it.
   */
  #act(action: Exclude<DesktopAction, { kind: "quit" }>): void {
    const {
      application,
      menus,
      shortcuts,
      notifications,
      power,
      updates,
      granted,
      driver,
      sound,
      microphoneUse,
    } = this.#options;
    switch (action.kind) {
      case "choose": {
        // The menus of all tray items are joined in their order: items with three and two entries
        // give one list of five, and the path is looked up in that.
        const trayMenu = menus.tray.flatMap((item) => item.menu);
        const items = { tray: trayMenu, application: menus.applicationMenu, "pop-up": menus.popUpMenu };
        chooseCommand(items[action.menu], action.path);
        break;
      }
      case "press-shortcut":
        shortcuts.press(action.accelerator);
        break;
      case "click-dock":
        application.emit("activate", undefined);
        break;
      case "click-notification":
        // The notification may be gone since the caller read the state, or may have nothing to do
        // on a click. Both cases pass quietly.
        notifications.shown[action.index]?.onClick?.();
        break;
      case "power":
        power.emit(action.event, undefined);
        break;
      case "idle":
        power.pretendIdle(action.seconds);
        break;
      case "download-update":
        updates.play(action.outcome);
        break;
      case "decide-access":
        granted.decide(action.to, action.decision);
        break;
      case "break-driver":
        driver.breakBy(action.fault);
        break;
      case "choose-microphone":
        sound.chooseInput(action.name);
        break;
      case "hold-microphone":
        microphoneUse.holdBy(action.by);
        break;
      case "open":
        this.openLink(action.address);
        break;
      case "start":
        this.#startAgain(action);
        break;
    }
  }
}

/**
 * The first link wins, and without one the result is undefined. Callers rely on that to tell a
 * start for a link from a plain one.
 */
function linkOf(start: ProgramStart): string | undefined {
  return start.arguments.find(isLink);
}

/** Whether an argument of a start is a link to open, and not an option. */
export function isLink(argument: string): boolean {
  // The pattern has no `g` flag, so `test` remembers no position and gives the same answer for the
  // same argument each time.
  return LINK.test(argument);
}

/**
 * Turns each item into exactly one entry, separators included, so that an entry has the same
 * position here as in the real menu. Submenus are described the same way, down to the deepest
 * level.
 */
function describe(item: MenuItem): DesktopMenuItem {
  switch (item.kind) {
    case "separator":
      return { label: "", isEnabled: false };
    case "standard":
      return { label: item.item, isEnabled: false };
    case "menu":
      return { label: item.label, isEnabled: true, items: item.items.map(describe) };
    case "command":
      // Only an explicit `false` disables a command; a missing `enabled` leaves it enabled.
      // `checked: false` is passed on as `isChecked: false`, while a missing `checked` leaves the
      // field out, so a switch that is off can be told from a plain command.
      return {
        label: item.label,
        isEnabled: item.enabled !== false,
        ...(item.accelerator && { accelerator: item.accelerator }),
        ...(item.checked !== undefined && { isChecked: item.checked }),
      };
  }
}
