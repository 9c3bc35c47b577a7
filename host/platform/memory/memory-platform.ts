import type { MenuItem } from "../menu";
import type { Platform, SystemInfo } from "../platform";
import { ShellApplication } from "../shell/shell-application";
import { ShellMenus } from "../shell/shell-menus";
import { ShellShortcuts } from "../shell/shell-shortcuts";
import { ShellUpdates } from "../shell/shell-updates";
import type { WindowSurface } from "../shell/shell-window";
import { ShellWindows } from "../shell/shell-windows";
import type { NativeWindow } from "../window";
import { MemoryClock } from "./memory-clock";
import {
  MemoryClipboard,
  MemoryDialogs,
  MemoryDisplays,
  MemoryMicrophone,
  MemoryNetwork,
  MemoryPermissions,
  MemoryPower,
  MemoryPrograms,
  MemorySecrets,
  MemoryTheme,
} from "./memory-machine";
import { MemoryPage } from "./memory-page";
import { MemorySound } from "./memory-sound";

export interface MemoryPlatformOptions {
  readonly system?: SystemInfo["name"];
  readonly isPackaged?: boolean;
  /** Where the client's program files lie. */
  readonly applicationFolder?: string;
  readonly userGroups?: readonly string[];
  readonly wasOpenedAtLogin?: boolean;
  /** Where this user's data lies; a test that writes files gives a temporary folder. */
  readonly userData?: string;
  readonly startArguments?: readonly string[];
  /** True when another copy of the client runs already. */
  readonly isLockHeldElsewhere?: boolean;
}

/**
 * The platform for tests: nothing appears on the screen, and what the machine or the user would do is called by
 * name, such as `displays.set`, `power.emit("suspend", undefined)` or `windows.all()[0].page.say(text)`.
 */
export function createMemoryPlatform(options: MemoryPlatformOptions = {}) {
  const system: SystemInfo = {
    name: options.system ?? "macos",
    release: "25.0.0",
    architecture: "arm64",
    locale: "en-GB",
    version: "15.1",
    userGroups: async () => options.userGroups ?? ["staff", "admin"],
  };
  const displays = new MemoryDisplays();
  const menus = new ShellMenus();
  const windows = new MemoryWindows(displays, "http://korvel.localhost");
  const ended: { relaunch: boolean }[] = [];
  const openedOutside: string[] = [];
  const userData = options.userData ?? "/memory/korvel";
  let opensAtLogin = false;
  const application = new ShellApplication(
    {
      isPackaged: options.isPackaged ?? true,
      folders: {
        application: options.applicationFolder ?? "/memory/program",
        applicationData: "/memory",
        userData,
        home: "/memory/home",
        temporary: "/memory/temporary",
      },
      start: { arguments: ["korvel", ...(options.startArguments ?? [])], workingFolder: "/memory" },
      executable: "/memory/program/korvel",
      loginItem: {
        isEnabled: () => opensAtLogin,
        setEnabled(enabled) {
          opensAtLogin = enabled;
        },
        wasOpenedAtLogin: () => options.wasOpenedAtLogin ?? false,
      },
      takeInstanceLock: async () => !options.isLockHeldElsewhere,
      end: (relaunch) => ended.push({ relaunch }),
    },
    windows,
  );

  const clock = new MemoryClock();
  const installed: string[] = [];
  const microphone = new MemoryMicrophone();

  return {
    system,
    clock,
    application,
    windows,
    menus,
    displays,
    dialogs: new MemoryDialogs(),
    shortcuts: new ShellShortcuts(system.name),
    power: new MemoryPower(),
    theme: new MemoryTheme(),
    network: new MemoryNetwork(),
    permissions: new MemoryPermissions(),
    sound: new MemorySound(),
    secrets: new MemorySecrets(),
    clipboard: new MemoryClipboard(),
    programs: new MemoryPrograms(),
    updates: new ShellUpdates({ clock, application, install: (version) => installed.push(version) }),
    microphone,
    loadNativeModule() {
      if (!microphone.isInstalled) throw new Error("The module could not be found");
      return microphone;
    },
    /** The versions that updates have installed. */
    installed,
    /** How often the process would have ended, and whether it would have started again. */
    ended,
    openedOutside,
    openOutside: async (address: string) => void openedOutside.push(address),
  } satisfies Platform & Record<string, unknown>;
}

export type MemoryPlatform = ReturnType<typeof createMemoryPlatform>;

class MemoryWindows extends ShellWindows<MemoryPage> {
  readonly canFloat = true;
  /** The menus that the host showed at the pointer, newest last. */
  readonly popUpMenus: (readonly MenuItem[])[] = [];

  popUpMenu(_window: NativeWindow, items: readonly MenuItem[]): void {
    this.popUpMenus.push(items);
  }

  /** False as where the system's module is missing. */
  canKeepClicksFromActivating = true;
  keepClicksFromActivating = () => this.canKeepClicksFromActivating;

  protected build(id: number) {
    const page = new MemoryPage(id);
    const surface: WindowSurface = {
      show() {},
      hide() {},
      focus() {},
      setBounds() {},
      setFrameState() {},
      setLook() {},
      destroy: () => page.emit("closed", undefined),
    };
    return { page, surface };
  }
}
