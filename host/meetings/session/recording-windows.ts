/*
 * Passes news of a recording on to the app windows, to the pill and, in builds that have one, to
 * the notification window. Ordinary messages go to app windows and pill alone or to all three,
 * with the same payload for each. The end of a recording is sent window by window instead, because
 * one app window at most may be told to act on it.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { Payload } from "@/shared/bridge/bridge";
import type { HostMessage, HostMessages } from "@/shared/bridge/channels";
import type { RecordingStopped } from "@/shared/bridge/payloads/meetings";
import type { RecordingNeighbours } from "./recording-neighbours";

/** The pill, as far as a recording needs it. */
export interface RecordingPill {
  show(): void;
  hide(): void;
  storeWindowPosition(): void;
  sendEvent<C extends HostMessage>(channel: C, ...payload: Payload<HostMessages[C]>): void;
}

export interface RecordingWindowsOptions {
  readonly bridge: HostBridge;
  readonly appWindows: Pick<AppWindowRegistry, "all" | "primary" | "records">;
  readonly transcriptionWindow: RecordingPill;
  readonly neighbours: RecordingNeighbours;
}

/** Who hears of a recording. */
export class RecordingWindows {
  readonly #options: RecordingWindowsOptions;

  constructor(options: RecordingWindowsOptions) {
    this.#options = options;
  }

  /** The windows that show the transcript. */
  tellAppAndPill<C extends HostMessage>(channel: C, ...payload: Payload<HostMessages[C]>): void {
    const { bridge, transcriptionWindow } = this.#options;
    bridge.sendToAllAppWindows(channel, ...payload);
    transcriptionWindow.sendEvent(channel, ...payload);
  }

  tellAll<C extends HostMessage>(channel: C, ...payload: Payload<HostMessages[C]>): void {
    this.tellAppAndPill(channel, ...payload);
    this.#options.neighbours.notificationWindow?.sendEvent(channel, ...payload);
  }

  /** One app window acts on the stop: the primary one, or that which the user was in last. */
  tellStopped(stop: Omit<RecordingStopped, "isStopOwner">): void {
    const { bridge, appWindows, transcriptionWindow, neighbours } = this.#options;
    // Without a primary window the first record that isn't warm is taken, so the order of
    // records() decides. With neither, the owner is undefined and every window hears isStopOwner
    // false.
    const owner = appWindows.primary() ?? appWindows.records().find(({ warm }) => !warm)?.window;
    for (const window of appWindows.all()) {
      bridge.sendToWindow(window, "transcription-stopped", { ...stop, isStopOwner: window === owner });
    }
    // Pill and notification window hear of the end but never own it, so that nothing is done twice
    // for one stop.
    transcriptionWindow.sendEvent("transcription-stopped", { ...stop, isStopOwner: false });
    neighbours.notificationWindow?.sendEvent("transcription-stopped", { ...stop, isStopOwner: false });
  }
}
