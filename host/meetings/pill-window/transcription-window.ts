import { randomUUID } from "node:crypto";
import type { MeetingApp } from "@/api/types";
import type { SecondaryWindow } from "@/host/accounts/accounts";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow, Point } from "@/host/platform/window";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import { loadPanelPage, panelWindowOptions, showInMainWindow } from "@/host/windows/panel-window";
import { redactAddress } from "@/shared/address/redact-address";
import type { Payload } from "@/shared/bridge/bridge";
import type { HostMessage, HostMessages } from "@/shared/bridge/channels";
import type { MeetingPrompt, PillState } from "@/shared/bridge/payloads/meetings";
import { env } from "@/shared/env/host-env";
import {
  anchorOf,
  contentCenter,
  defaultAnchor,
  FIRST_PLACEMENT,
  type PillVariant,
  placeWindow,
  WINDOW_SIZE,
} from "./pill-placement";

/** A start that takes longer has failed without anybody saying so. */
const START_LIMIT_MS = 30_000;

type Content =
  | { readonly kind: "none" }
  | { readonly kind: "pill" }
  | { readonly kind: "prompt"; readonly prompt: MeetingPrompt };

export interface TranscriptionWindowOptions {
  readonly platform: Platform;
  readonly settings: SettingsStore;
  readonly log: Log;
  readonly bridge: HostBridge;
  readonly appWindows: Pick<AppWindowRegistry, "all">;
  readonly mainWindow: Pick<MainWindow, "isQuitting">;
}

export function createTranscriptionWindow(options: TranscriptionWindowOptions): TranscriptionWindow {
  return new TranscriptionWindow(options);
}

/**
 * The small window above all others that shows the pill of a running recording, or asks whether to take notes of a
 * meeting. On Windows its page also hears the recording's sound, so it exists for as long as one runs.
 */
export class TranscriptionWindow implements SecondaryWindow {
  readonly #options: TranscriptionWindowOptions;
  #window: NativeWindow | undefined;
  #content: Content = { kind: "none" };
  #placement = FIRST_PLACEMENT;
  #pillVariant: PillVariant = "vertical";
  #arePromptsEnabled = false;
  /** From the anchor to the pointer that drags it. */
  #dragOffset: Point | undefined;
  #cancelStartLimit: Unsubscribe = () => {};

  constructor(options: TranscriptionWindowOptions) {
    this.#options = options;
  }

  init(): void {
    this.#ensureWindow();
  }

  isDestroyed(): boolean {
    return !this.#window;
  }

  isFocused(): boolean {
    return this.#window?.isFocused() ?? false;
  }

  getState(): PillState {
    return {
      meetingPrompt: this.#prompt() ?? null,
      placement: this.#placement,
      pillVariant: this.#pillVariant,
      visible: this.#shouldBeVisible(),
    };
  }

  setPillVariant(variant: PillVariant): void {
    if (variant === this.#pillVariant) return;
    this.#pillVariant = variant;
    this.#sync();
  }

  setMeetingPromptEnabled(enabled: boolean): void {
    this.#arePromptsEnabled = enabled;
    if (!enabled && this.#prompt()) this.hide();
  }

  /** False when the meeting has to be offered elsewhere. */
  showMeetingPrompt(triggerProcess: MeetingApp): boolean {
    if (!this.#arePromptsEnabled) return false;
    // The pill holds the way to stop the recording: no question takes its place.
    if (this.#content.kind !== "none") return true;
    this.#showPrompt({ id: randomUUID(), triggerProcess, isStarting: false, error: null });
    return true;
  }

  /** Answers the prompt that starts now, if it wasn't starting already. */
  beginMeetingStart(id: string): MeetingPrompt | null {
    const prompt = this.#prompt(id);
    if (!prompt || prompt.isStarting) return null;
    const starting = { ...prompt, isStarting: true, error: null };
    this.#setPrompt(starting);
    this.#cancelStartLimit();
    this.#cancelStartLimit = this.#options.platform.clock.after(START_LIMIT_MS, () =>
      this.failMeetingStart(id, "Recording did not start. Try again."),
    );
    return starting;
  }

  failMeetingStart(id: string, error: string): void {
    const prompt = this.#prompt(id);
    if (!prompt) return;
    this.#cancelStartLimit();
    this.#setPrompt({ ...prompt, isStarting: false, error });
  }

  /** Shows a prompt again whose recording began and failed. */
  restoreMeetingPrompt(prompt: MeetingPrompt, error: string): void {
    const isFree = this.#content.kind === "none" || this.#prompt(prompt.id);
    if (!this.#arePromptsEnabled || !isFree) return;
    this.#cancelStartLimit();
    this.#showPrompt({ ...prompt, isStarting: false, error });
  }

  dismissMeetingPrompt(id: string): void {
    if (this.#prompt(id)?.isStarting === false) this.hide();
  }

  /** True when the shortcut meant this window. */
  pressJoinShortcut(): boolean {
    const prompt = this.#prompt();
    if (!prompt || !this.#window?.isVisible()) return false;
    if (!prompt.isStarting) this.sendEvent("transcription-window:join-shortcut-pressed", { id: prompt.id });
    return true;
  }

  /** Shows the pill of a recording. */
  show(): void {
    this.#options.log.info("Showing transcription window");
    this.#replaceContent({ kind: "pill" });
  }

  hide(): void {
    this.#replaceContent({ kind: "none" });
  }

  sendEvent<C extends HostMessage>(channel: C, ...payload: Payload<HostMessages[C]>): void {
    if (this.#window) this.#options.bridge.sendToWindow(this.#window, channel, ...payload);
  }

  /** Shows the page in the main window. An address that is none of the client's own leads home. */
  navigate(href: string): Promise<void> {
    const { log, bridge } = this.#options;
    log.info(`Navigation from transcription window: ${redactAddress(href)}`);
    return showInMainWindow(bridge, href);
  }

  storeWindowPosition(): void {
    // A hidden window stands where nobody put it.
    if (!this.#window?.isVisible()) return;
    this.#options.settings.setSetting("transcriptionWindowPosition", this.#anchor(this.#window));
  }

  startDrag(mouseX: number, mouseY: number): void {
    if (!this.#window) return;
    const { x, y } = this.#anchor(this.#window);
    this.#dragOffset = { x: mouseX - x, y: mouseY - y };
  }

  dragMove(mouseX: number, mouseY: number): void {
    if (!this.#window || !this.#dragOffset) return;
    this.#place(this.#window, { x: mouseX - this.#dragOffset.x, y: mouseY - this.#dragOffset.y });
    this.#sendState();
  }

  endDrag(): void {
    this.#dragOffset = undefined;
    this.storeWindowPosition();
  }

  setIgnoreMouseEvents(ignore: boolean): void {
    this.#window?.setLook({ ignoresClicks: ignore });
  }

  handleTabWindowFocusChange(): void {
    // Hiding the whole application took the pill along, which must come back with it.
    const isMissing = this.#isAppFocused() && this.#shouldBeVisible() && !this.#window?.isVisible();
    if (this.#yieldsToAppWindows() || isMissing) this.#sync();
  }

  /** The shown prompt, if it is the one of this id. */
  #prompt(id?: string): MeetingPrompt | undefined {
    if (this.#content.kind !== "prompt") return undefined;
    const { prompt } = this.#content;
    return id === undefined || prompt.id === id ? prompt : undefined;
  }

  #showPrompt(prompt: MeetingPrompt): void {
    this.#content = { kind: "prompt", prompt };
    this.#sync();
  }

  /** What the prompt says changes; where it stands doesn't. */
  #setPrompt(prompt: MeetingPrompt): void {
    this.#content = { kind: "prompt", prompt };
    this.#sendState();
  }

  #replaceContent(content: Content): void {
    this.#cancelStartLimit();
    this.#content = content;
    this.#sync();
  }

  /** The upright pill says nothing that the top bar of an app window doesn't. The other one shows the transcript. */
  #yieldsToAppWindows(): boolean {
    return this.#content.kind === "pill" && this.#pillVariant === "vertical";
  }

  #isAppFocused(): boolean {
    return this.#options.appWindows.all().some((window) => window.isFocused());
  }

  #shouldBeVisible(): boolean {
    if (this.#content.kind === "none") return false;
    return !(this.#yieldsToAppWindows() && this.#isAppFocused());
  }

  /** Brings the window in line with what it shows. */
  #sync(): void {
    const window = this.#content.kind === "none" ? this.#window : this.#ensureWindow();
    if (!window) return;
    window.setLook({ focusable: this.#isFocusable() });
    const wasVisible = window.isVisible();
    const isVisible = this.#shouldBeVisible();
    if (isVisible) this.#place(window, wasVisible ? this.#anchor(window) : this.#storedAnchor());
    else {
      this.storeWindowPosition();
      window.hide();
    }
    this.#sendState();
    if (!isVisible || wasVisible) return;
    window.setLook({ ignoresClicks: true });
    window.showWithoutFocus();
    if (env.TRANSCRIPTION_WINDOW_DEV_TOOLS) window.page.openDeveloperTools();
  }

  #sendState(): void {
    this.sendEvent("transcription-window:state", this.getState());
  }

  #isFocusable(): boolean {
    const isOnMac = this.#options.platform.system.name === "macos";
    return isOnMac || this.#pillVariant === "vertical" || this.#content.kind === "prompt";
  }

  #place(window: NativeWindow, anchor: Point): void {
    const { displays } = this.#options.platform;
    const content = { variant: this.#pillVariant, isPrompt: this.#content.kind === "prompt" };
    const { workArea } = displays.nearestTo(contentCenter(anchor, content));
    const { bounds, placement } = placeWindow(anchor, workArea, content);
    this.#placement = placement;
    window.setBounds(bounds);
  }

  #anchor(window: NativeWindow): Point {
    return anchorOf(window.bounds(), this.#placement);
  }

  #storedAnchor(): Point {
    const { settings, platform } = this.#options;
    const stored = settings.getSetting("transcriptionWindowPosition");
    // What the settings file holds may be anything.
    const isPoint = Number.isFinite(stored?.x) && Number.isFinite(stored?.y);
    return stored && isPoint ? stored : defaultAnchor(platform.displays.primary().workArea);
  }

  #ensureWindow(): NativeWindow {
    if (this.#window) return this.#window;
    const { platform, log, mainWindow } = this.#options;
    const window = platform.windows.open(
      panelWindowOptions("transcription", {
        bounds: WINDOW_SIZE,
        roundedCorners: false,
        look: { focusable: this.#isFocusable() },
      }),
    );
    this.#window = window;
    if (platform.system.name === "macos" && !platform.windows.keepClicksFromActivating(window)) {
      log.warn("Recording pill clicks may activate the app. Rebuild the native module zuzoruve.");
    }
    window.on("close", (event) => {
      // On Windows the page hears the recording. A quit stops that once all windows have closed.
      if (this.#content.kind !== "pill" || mainWindow.isQuitting()) return;
      event.cancel();
      this.hide();
    });
    window.on("closed", () => {
      this.#window = undefined;
      this.#dragOffset = undefined;
      // A window that came back by itself would keep the client from quitting.
      this.hide();
    });
    window.page.on("load-failed", ({ code, description }) => {
      log.error(`Transcription window failed to load: ${code} - ${description}`);
    });
    const openRoute = (href: string) => this.navigate(href);
    loadPanelPage(window, { page: "transcription.html", platform, log, openRoute });
    return window;
  }
}
