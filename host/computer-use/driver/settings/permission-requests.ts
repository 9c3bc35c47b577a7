/*
 * Takes requests for permissions one at a time: each stops the control, asks through
 * `DesktopAccess` and, for a granted screen, has the driver take a test picture. A stop aborts the
 * requests made so far, and these answer with the current settings instead of failing.
 */
import type { ComputerUseSettings } from "@/shared/bridge/payloads/computer-use";
import type { DriverRuntime } from "../driver-connection";
import {
  type ComputerUsePermission,
  type DesktopControl,
  type PermissionRequests,
  SCREEN_CAPTURE_FAILED,
} from "./computer-use-access";
import type { DesktopAccess } from "./desktop-access";

export interface DesktopPermissionRequestsOptions {
  readonly access: DesktopAccess;
  readonly runtime: DriverRuntime;
  readonly control: DesktopControl;
}

/** Asks the system for what Computer Use needs, and tries whether it works. */
export class DesktopPermissionRequests implements PermissionRequests {
  readonly #options: DesktopPermissionRequestsOptions;
  #abort = new AbortController();
  #pending: Promise<unknown> = Promise.resolve();

  constructor(options: DesktopPermissionRequestsOptions) {
    this.#options = options;
  }

  abort(): void {
    // Replaced right after the abort, because a controller can't be reset and later requests need
    // a live signal.
    this.#abort.abort(new Error("The request for a permission was stopped"));
    this.#abort = new AbortController();
  }

  requestPermission(permission: ComputerUsePermission): Promise<ComputerUseSettings> {
    // Taken now and not when its turn comes, so a stop also ends requests that are still waiting.
    const { signal } = this.#abort;
    const request = this.#pending.then(() => this.#request(permission, signal));
    // The next one doesn't care how this one went.
    this.#pending = request.catch(() => undefined);
    return request;
  }

  verifyScreenCapture(signal: AbortSignal): Promise<boolean> {
    return this.#options.control.enqueue(() => this.verifyScreenCaptureNow(signal));
  }

  async verifyScreenCaptureNow(signal: AbortSignal): Promise<boolean> {
    const { access, runtime, control } = this.#options;
    signal.throwIfAborted();
    try {
      const isVerified = await runtime.verifyScreenCapture(signal);
      // A picture that worked counts even if a stop came meanwhile. A missing one after a stop
      // proves nothing, so the earlier result stays.
      if (isVerified || !signal.aborted) access.noteScreenCapture(isVerified ? "verified" : "failed");
      return isVerified;
    } catch (error) {
      if (!signal.aborted) access.noteScreenCapture("failed");
      throw error;
    } finally {
      // A driver still active after the attempt is reported to the control as a stop that failed,
      // whatever the picture showed.
      if (runtime.active) control.markStopFailure();
    }
  }

  async #request(permission: ComputerUsePermission, signal: AbortSignal): Promise<ComputerUseSettings> {
    const { access, control } = this.#options;
    if (signal.aborted || control.isShuttingDown || !access.isComputerUseEnabled()) {
      return access.getComputerUseSettings();
    }
    try {
      await control.stopControl();
      signal.throwIfAborted();
      const isGranted = await access.askFor(permission, signal);
      signal.throwIfAborted();
      if (isGranted && permission === "screen-recording") await this.#tryScreenCapture(signal);
    } catch (error) {
      // After a stop, errors are taken as its result and the caller gets the settings. Others
      // reach the caller.
      if (!signal.aborted) throw error;
    }
    return access.getComputerUseSettings();
  }

  async #tryScreenCapture(signal: AbortSignal): Promise<void> {
    const { accessibility, screenRecording } = this.#options.access.permissionStatus();
    // Without both permissions no picture is tried, and the request still succeeds with the
    // settings as they are.
    if (!accessibility || !screenRecording) return;
    if (!(await this.verifyScreenCapture(signal))) throw new Error(SCREEN_CAPTURE_FAILED);
  }
}
