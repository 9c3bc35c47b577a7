/**
 * What a running desktop client shows and takes at the address that it gives the local service: its tray, dock
 * and menus, which no browser window can show. GET answers the state, POST of an action as JSON carries it out
 * and answers the new state.
 */
export interface DesktopState {
  readonly tray: readonly {
    readonly image: string;
    readonly title: string;
    readonly tooltip: string;
    readonly menu: readonly DesktopMenuItem[];
  }[];
  readonly applicationMenu: readonly DesktopMenuItem[];
  /** The menu that the client last opened at the pointer. */
  readonly popUpMenu: readonly DesktopMenuItem[];
  readonly dock: { readonly isVisible: boolean; readonly badgeCount: number };
  readonly opensAtLogin: boolean;
  readonly globalShortcuts: readonly string[];
  readonly updates: {
    /** The course that this client's downloads of updates take, the one under way included. */
    readonly outcome: DownloadOutcome;
    readonly downloading: string | null;
    /** The version that is downloaded and waits to be installed. */
    readonly downloaded: string | null;
  };
  readonly recordingAccess: RecordingAccess;
  readonly controlAccess: ControlAccess;
  readonly driverFault: DriverFault;
  /** The name of the one that the system gives programs; null when there is none. */
  readonly microphone: string | null;
  readonly microphoneHolders: readonly MicrophoneHolder[];
  readonly notifications: readonly { readonly title: string; readonly body: string }[];
  readonly windows: readonly {
    readonly id: number;
    readonly address: string;
    readonly isVisible: boolean;
    readonly isFocused: boolean;
  }[];
}

/** The sources that the system lets the client record; "unknown" while the user hasn't decided. */
export interface RecordingAccess {
  readonly audioCapture: AccessDecision;
  readonly microphone: AccessDecision;
}

/** The rights that the system gives the client to see the desktop and to act on it. */
export interface ControlAccess {
  readonly accessibility: AccessDecision;
  readonly screen: AccessDecision;
}

/** The way in which the driver that works the desktop for the assistant fails. */
export type DriverFault = "none" | "hang" | "crash" | "other-version" | "stay-open";

export type AccessDecision = "granted" | "denied" | "unknown";

/** A program that uses the microphone, as each system calls it. */
export interface MicrophoneHolder {
  readonly name: string;
  /** The program's identifier on macOS, such as "us.zoom.xos". */
  readonly bundle: string;
  /** On Windows: the path of its file. */
  readonly program: string;
}

export type DownloadOutcome = "finish" | "wait" | "fail";

export interface DesktopMenuItem {
  /** The item's text; empty for a separator. */
  readonly label: string;
  readonly accelerator?: string;
  readonly isEnabled: boolean;
  readonly isChecked?: boolean;
  readonly items?: readonly DesktopMenuItem[];
}

export type DesktopAction =
  /** Chooses the item under a path of labels, such as ["File", "New Chat"]. */
  | { readonly kind: "choose"; readonly menu: "tray" | "application" | "pop-up"; readonly path: string[] }
  | { readonly kind: "press-shortcut"; readonly accelerator: string }
  | { readonly kind: "click-dock" }
  | { readonly kind: "click-notification"; readonly index: number }
  | {
      readonly kind: "power";
      readonly event: "suspend" | "resume" | "lock-screen" | "unlock-screen" | "shutdown";
    }
  /** The client sees the user away for so long. */
  | { readonly kind: "idle"; readonly seconds: number }
  | { readonly kind: "download-update"; readonly outcome: DownloadOutcome }
  | {
      readonly kind: "decide-access";
      readonly to: keyof RecordingAccess | keyof ControlAccess;
      readonly decision: AccessDecision;
    }
  | { readonly kind: "break-driver"; readonly fault: DriverFault }
  | { readonly kind: "choose-microphone"; readonly name: string | null }
  /** These programs, and no others, use the microphone from now on. */
  | { readonly kind: "hold-microphone"; readonly by: readonly MicrophoneHolder[] }
  /** Opens a link from outside the client. */
  | { readonly kind: "open"; readonly address: string }
  /** Starts the program a second time, as a press on its icon does. */
  | { readonly kind: "start"; readonly arguments: string[]; readonly workingFolder: string }
  | { readonly kind: "quit" };
