import type { Clock } from "@/shared/clock";
import type { Cancellable, EventSource, Unsubscribe } from "./events";
import type { MenuItem } from "./menu";
import type { SystemSound } from "./sound-capture";
import type { NativeWindow, Point, Rectangle, Windows } from "./window";

/**
 * All that the host wants from the machine it runs on, files and plain network requests aside. `memory` holds the
 * implementation for tests, `chromium` the one that opens real windows.
 */
export interface Platform {
  readonly system: SystemInfo;
  readonly clock: HostClock;
  readonly application: Application;
  readonly windows: Windows;
  readonly dialogs: Dialogs;
  readonly menus: Menus;
  readonly shortcuts: GlobalShortcuts;
  readonly displays: Displays;
  readonly power: Power;
  readonly theme: Theme;
  readonly network: Network;
  readonly permissions: Permissions;
  /** On Windows pages record instead. */
  readonly sound: SystemSound;
  readonly secrets: Secrets;
  readonly clipboard: Clipboard;
  readonly programs: Programs;
  readonly updates: UpdateFramework;
  /** The client's own module for what the system tells native code only. Throws when it can't be loaded. */
  loadNativeModule(name: "zuzoruve_mic_activity"): MicrophoneActivity;
  /** Opens an address in the program that the user chose for it. Rejects when there is none. */
  openOutside(address: string): Promise<void>;
}

export interface SystemInfo {
  readonly name: "macos" | "windows" | "linux";
  readonly release: string;
  /** "arm64", "x64" */
  readonly architecture: string;
  /** "en-GB" */
  readonly locale: string;
  /** As its maker counts: "15.1" for macOS, whose `release` is that of its kernel. */
  readonly version: string;
  /** The groups that this user belongs to. */
  userGroups(): Promise<readonly string[]>;
}

export interface HostClock extends Clock {
  /** Runs once after the wait. The answer cancels it. */
  after(ms: number, run: () => void): Unsubscribe;
  /** Runs after each period. The answer ends it. */
  every(ms: number, run: () => void): Unsubscribe;
}

export interface ProgramStart {
  readonly arguments: readonly string[];
  readonly workingFolder: string;
}

export interface ApplicationEvents {
  "will-finish-launching": undefined;
  /** The user clicked the dock icon or started the running client again from it. */
  activate: undefined;
  "did-become-active": undefined;
  "did-resign-active": undefined;
  "open-file": { readonly path: string };
  "open-address": { readonly address: string };
  /** A web page is continued from another device or a universal link. */
  "continue-activity": Cancellable & { readonly type: string; readonly address: string | undefined };
  /** Somebody started the client while this one holds the instance lock. */
  "second-instance": ProgramStart;
  /** A quit was asked for; windows are still open. */
  "before-quit": Cancellable;
  /** All windows are closed; only this stands between the quit and its end. */
  "will-quit": Cancellable;
  quit: { readonly exitCode: number };
  /** A helper process of the shell ended. */
  "process-gone": { readonly kind: string; readonly reason: string; readonly exitCode: number };
  failure: { readonly kind: "uncaughtException" | "unhandledRejection"; readonly error: unknown };
}

export interface Folders {
  /** The client's own program files. */
  readonly application: string;
  /** Where programs of this user keep their data. */
  readonly applicationData: string;
  /** This client's part of it. */
  readonly userData: string;
  readonly home: string;
  readonly temporary: string;
}

export interface Application extends EventSource<ApplicationEvents> {
  /** False in development builds. */
  readonly isPackaged: boolean;
  readonly folders: Folders;
  readonly start: ProgramStart;
  readonly executable: string;
  isReady(): boolean;
  whenReady(): Promise<void>;
  /** False when another process of this user's client holds the lock; that one hears "second-instance". */
  takeInstanceLock(): Promise<boolean>;
  /** Windows groups task bar buttons and notifications by it. */
  setUserModelId(id: string): void;
  /** Asks to quit: "before-quit", every window's "close", "will-quit", then the end. */
  quit(): void;
  /** Ends the client at once: neither listeners nor windows are asked. */
  exit(): void;
  /** Starts the client again once this process has ended. */
  relaunchAfterQuit(): void;
  /** The quit didn't happen. A later one ends the client for good. */
  forgetRelaunch(): void;
  /** macOS: all windows of the application are hidden together. Elsewhere never. */
  isHidden(): boolean;
  hide(): void;
  /** Brings the application forward; `steal` also takes the focus from the active one. */
  focus(options?: { readonly steal?: boolean }): void;
  isDockIconVisible(): boolean;
  setDockIconVisible(visible: boolean): void;
  setBadgeCount(count: number): void;
  readonly loginItem: {
    isEnabled(): boolean;
    setEnabled(enabled: boolean): void;
    /** This run was started by the login. */
    wasOpenedAtLogin(): boolean;
  };
  readonly links: {
    /** Makes the client the program that opens this scheme's addresses. */
    register(scheme: string, start?: { readonly executable: string; readonly arguments: string[] }): void;
    unregister(scheme: string): void;
    isRegistered(scheme: string): boolean;
  };
}

export interface MessageBox {
  readonly type: "info" | "question" | "warning" | "error";
  readonly title?: string;
  readonly message: string;
  readonly detail?: string;
  /** From first to last; one "OK" when none are given. */
  readonly buttons?: readonly string[];
  readonly defaultButton?: number;
  /** What Escape and the close button answer. */
  readonly cancelButton?: number;
}

export interface FileFilter {
  readonly name: string;
  readonly extensions: readonly string[];
}

export interface Dialogs {
  /** Answers the index of the chosen button. */
  showMessage(box: MessageBox, parent?: NativeWindow): Promise<number>;
  /** Answers the chosen paths, none when the user cancelled. */
  chooseFiles(
    options: {
      readonly title?: string;
      readonly kind: "file" | "folder";
      readonly multiple?: boolean;
      readonly filters?: readonly FileFilter[];
    },
    parent?: NativeWindow,
  ): Promise<readonly string[]>;
  chooseSavePath(
    options: { readonly title?: string; readonly name: string; readonly filters?: readonly FileFilter[] },
    parent?: NativeWindow,
  ): Promise<string | undefined>;
}

/** "application" is the program's own icon. */
export type TrayImage = "normal" | "recording" | "application";

export interface TrayItem {
  setImage(image: TrayImage): void;
  /** The text beside the icon in the macOS menu bar. */
  setTitle(title: string): void;
  setTooltip(text: string): void;
  setMenu(items: readonly MenuItem[]): void;
  remove(): void;
}

export interface Menus {
  setApplicationMenu(menus: readonly MenuItem[]): void;
  addTrayItem(image: TrayImage): TrayItem;
}

export interface GlobalShortcuts {
  /** False when another program holds the keys. Throws when the accelerator isn't one. */
  register(accelerator: string, run: () => void): boolean;
  unregister(accelerator: string): void;
  isRegistered(accelerator: string): boolean;
}

export interface Display {
  readonly id: number;
  readonly bounds: Rectangle;
  /** Without menu bar, dock and task bar. */
  readonly workArea: Rectangle;
  readonly scaleFactor: number;
}

export interface Displays extends EventSource<{ changed: undefined }> {
  all(): readonly Display[];
  primary(): Display;
  nearestTo(point: Point): Display;
  pointer(): Point;
}

export interface PowerEvents {
  suspend: undefined;
  resume: undefined;
  "lock-screen": undefined;
  "unlock-screen": undefined;
  /** The machine shuts down or restarts. */
  shutdown: undefined;
}

export interface Power extends EventSource<PowerEvents> {
  /** Seconds since the user last touched keyboard or pointer. */
  idleSeconds(): number;
  /** Keeps the machine from going to sleep by itself until the answer is called. The screen may turn off. */
  preventSuspension(): Unsubscribe;
}

export interface Theme extends EventSource<{ changed: undefined }> {
  systemUsesDarkColors(): boolean;
  /** macOS: the colours of native menus, dialogs and window frames. */
  setNativeTheme(theme: "system" | "light" | "dark"): void;
}

export interface Network {
  isOnline(): boolean;
  /**
   * Lets the host change the headers of page requests to the given hosts ("example.com", "*.example.com",
   * "localhost:4600") before they are sent.
   */
  rewriteHeaders(hosts: readonly string[], rewrite: (request: OutgoingRequest) => Headers): void;
  /** Before "ready": lets pages use the scheme for pictures, media and requests. */
  declareScheme(scheme: string): void;
  /** Answers every page request to an address of the scheme. The request's signal tells of an abort. */
  handleScheme(scheme: string, answer: (request: Request) => Promise<Response>): void;
}

export interface OutgoingRequest {
  readonly address: string;
  readonly headers: Headers;
}

export interface ScreenSource {
  readonly id: string;
  readonly name: string;
}

/** What pages ask for by the web's own permission names, and what macOS grants programs. */
export interface Permissions {
  decidePagePermissions(decide: (permission: string, occasion: "check" | "request") => boolean): void;
  /** Answers a page that wants to capture the screen; undefined refuses. */
  decideScreenCapture(
    choose: (
      sources: readonly ScreenSource[],
    ) => { readonly video: ScreenSource; readonly systemAudio: boolean } | undefined,
  ): void;
  /** Whether the system lets the client do this. Always "granted" where the system has no such rule. */
  systemAccess(kind: SystemAccess): "granted" | "denied" | "not-asked";
  requestSystemAccess(kind: SystemAccess): Promise<boolean>;
}

export type SystemAccess = "microphone" | "screen" | "accessibility";

/** Encryption that only this user on this machine can undo. */
export interface Secrets {
  isAvailable(): boolean;
  encrypt(text: string): Uint8Array;
  /** Throws when the bytes were not encrypted here. */
  decrypt(bytes: Uint8Array): string;
}

export interface Clipboard {
  readText(): Promise<string>;
  writeText(text: string): Promise<void>;
}

export interface ProgramEvents {
  output: string;
  "error-output": string;
  /** The program didn't start, or one of its streams broke. */
  error: { readonly error: Error; readonly source: "start" | "output" | "error-output" };
  /** Nothing comes after it. */
  exit: { readonly code: number | null; readonly signal: string | null };
}

export interface RunningProgram extends EventSource<ProgramEvents> {
  /** Only to a program that was started with `input`. Its input ends with the client, whatever that ended of. */
  write(text: string): void;
  stop(): void;
}

export interface ProgramOptions {
  /** Goes on when the client ends. */
  readonly detached?: boolean;
  /** The client writes to it. */
  readonly input?: boolean;
  /** Variables besides the client's own. */
  readonly environment?: Readonly<Record<string, string>>;
}

export interface Programs {
  /** Where the installed client keeps a program that it ships; undefined when it ships none of that name. */
  resolveBundledExecutable(name: string): string | undefined;
  /** Starts a program with its arguments as they are, never through a shell. */
  start(program: string, args: readonly string[], options?: ProgramOptions): RunningProgram;
}

/** Windows: which programs use the microphone. */
export interface MicrophoneActivity {
  /** Calls back with the paths of those programs, at once and at every change. */
  startMonitoring(callback: (processIds: readonly string[]) => void): void;
  stopMonitoring(): void;
}

export interface UpdateFrameworkEvents {
  /** The feed has an update, and its download begins. */
  "update-available": undefined;
  "update-downloaded": undefined;
  /** The client quits next, so that the update can be installed. */
  "before-quit-for-update": undefined;
  error: { readonly error: Error };
}

/** The system's way to replace an installed program. It takes only what the program's maker has signed. */
export interface UpdateFramework extends EventSource<UpdateFrameworkEvents> {
  /** Empty until one is set. */
  feedAddress(): string;
  /** The address of a download, or of a JSON document that names one. */
  setFeedAddress(address: string, kind?: "json"): void;
  /** Downloads what the feed has. */
  checkForUpdates(): void;
  /** Throws when nothing is downloaded. */
  quitAndInstall(): void;
}
