/*
 * Keeps the state of a running client and leads it from start to end, while the setup object does
 * what touches the real process. Becoming ready settles one promise that all waiters share. A quit
 * passes through listeners, windows and listeners again, and any of them can stop it; exit skips
 * these questions. Both ways meet in exit, which hands the relaunch wish to the setup.
 */
import { cancellable, Emitter } from "../events";
import type { Application, ApplicationEvents, Folders, ProgramStart } from "../platform";
import type { Windows } from "../window";

export interface ApplicationSetup {
  readonly isPackaged: boolean;
  readonly folders: Folders;
  readonly start: ProgramStart;
  readonly executable: string;
  /** As the system keeps it while the program doesn't run. */
  readonly loginItem: Application["loginItem"];
  takeInstanceLock(): Promise<boolean>;
  /** Ends the process, and starts it again when asked to. */
  end(relaunch: boolean): void;
}

/** The life of the application: the order of a quit, and dock, badge and links as state. */
export class ShellApplication extends Emitter<ApplicationEvents> implements Application {
  readonly isPackaged: boolean;
  readonly folders: Folders;
  readonly start: ProgramStart;
  readonly executable: string;
  readonly loginItem: Application["loginItem"];
  readonly links: Application["links"];
  readonly linkSchemes = new Set<string>();
  badgeCount = 0;
  userModelId = "";
  readonly #setup: ApplicationSetup;
  readonly #windows: Windows;
  readonly #ready: Promise<void>;
  #resolveReady = () => {};
  #isReady = false;
  #isQuitting = false;
  #hasEnded = false;
  #isHidden = false;
  #isDockIconVisible = true;
  /**
   * Outlasts a refused quit: unless forgetRelaunch clears it, the next exit starts the client
   * again.
   */
  #relaunches = false;

  constructor(setup: ApplicationSetup, windows: Windows) {
    super();
    this.#setup = setup;
    this.#ready = new Promise((resolve) => {
      this.#resolveReady = resolve;
    });
    this.#windows = windows;
    this.isPackaged = setup.isPackaged;
    this.folders = setup.folders;
    this.start = setup.start;
    this.executable = setup.executable;
    this.loginItem = setup.loginItem;
    this.links = {
      register: (scheme) => void this.linkSchemes.add(scheme),
      unregister: (scheme) => void this.linkSchemes.delete(scheme),
      isRegistered: (scheme) => this.linkSchemes.has(scheme),
    };
  }

  isReady = () => this.#isReady;
  whenReady = () => this.#ready;
  isHidden = () => this.#isHidden;
  isDockIconVisible = () => this.#isDockIconVisible;

  /** Everything that the platform needs is there: the host may open windows. */
  becomeReady(): void {
    this.emit("will-finish-launching", undefined);
    this.#isReady = true;
    this.#resolveReady();
  }

  takeInstanceLock(): Promise<boolean> {
    return this.#setup.takeInstanceLock();
  }

  setUserModelId(id: string): void {
    this.userModelId = id;
  }

  quit(): void {
    // A listener or window that calls quit during a quit changes nothing.
    if (this.#isQuitting || this.#hasEnded) return;
    this.#isQuitting = true;
    // Stops at the first refusal: a cancelled "before-quit" leaves the windows alone, and a window
    // that stays open keeps "will-quit" from being emitted.
    const goesOn = this.#passes("before-quit") && this.#closeWindows() && this.#passes("will-quit");
    // Cleared before the outcome counts, so that after a refusal a later quit asks everyone
    // afresh.
    this.#isQuitting = false;
    if (goesOn) this.exit();
  }

  exit(): void {
    if (this.#hasEnded) return;
    // Set before the event, so a "quit" listener that calls exit or quit can't end the client
    // twice.
    this.#hasEnded = true;
    this.emit("quit", { exitCode: 0 });
    this.#setup.end(this.#relaunches);
  }

  relaunchAfterQuit(): void {
    this.#relaunches = true;
  }

  forgetRelaunch(): void {
    this.#relaunches = false;
  }

  hide(): void {
    this.#isHidden = true;
    for (const window of this.#windows.all()) window.hide();
  }

  focus(): void {
    this.#isHidden = false;
    this.#windows
      .all()
      .find((window) => window.isVisible())
      ?.focus();
  }

  setDockIconVisible(visible: boolean): void {
    this.#isDockIconVisible = visible;
  }

  setBadgeCount(count: number): void {
    this.badgeCount = count;
  }

  #passes(name: "before-quit" | "will-quit"): boolean {
    // The answer is read as soon as emit returns, so a listener has to cancel before then; a later
    // cancel has no effect.
    const event = cancellable({});
    this.emit(name, event);
    return !event.cancelled;
  }

  #closeWindows(): boolean {
    for (const window of this.#windows.all()) window.close();
    // Counts what is left instead of trusting close, since a window may refuse. Those closed
    // before it stay closed.
    return this.#windows.all().length === 0;
  }
}
