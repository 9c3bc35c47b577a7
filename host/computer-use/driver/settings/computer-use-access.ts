import type { Unsubscribe } from "@/host/platform/events";
import type { ComputerUseSettings } from "@/shared/bridge/payloads/computer-use";

export type ComputerUsePermission = "accessibility" | "screen-recording";

/** What the system says, whether or not it takes effect before a restart. */
export interface PermissionStatus {
  readonly accessibility: boolean;
  readonly screenRecording: boolean;
}

/** Whether this user lets Computer Use work here, and whether the system does. */
export interface ComputerUseAccess {
  /** Never true outside macOS. */
  isComputerUseEnabled(): boolean;
  /** Control must have ended before it is switched off: `setEnabled` of the service sees to that. */
  setComputerUseEnabled(enabled: boolean): Promise<ComputerUseSettings>;
  addComputerUseChangeListener(listener: () => void): Unsubscribe;
  getComputerUseSettings(): Promise<ComputerUseSettings>;
  permissionStatus(): PermissionStatus;
  /** Screen Recording was asked for and takes effect only once the client has restarted. */
  readonly isRestartPending: boolean;
  /** What the last test picture showed. */
  readonly screenCapture: "unchecked" | "verified" | "failed";
  /** True when the client restarts. Rejects when no restart is pending. */
  restartForScreenRecording(): Promise<boolean>;
  /** At the start of the host, and when Computer Use is switched on. */
  checkScreenRecordingAtStart(): void;
}

/** What asks for permissions and tries them, one after another. The service passes these calls on to it. */
export interface PermissionRequests {
  requestPermission(permission: ComputerUsePermission): Promise<ComputerUseSettings>;
  /** Whether a picture of the screen can be taken. Waits for its turn. */
  verifyScreenCapture(signal: AbortSignal): Promise<boolean>;
  /** The same for work that has its turn already, such as an action: it would wait for itself. */
  verifyScreenCaptureNow(signal: AbortSignal): Promise<boolean>;
  /** Ends what is being asked for, as a stop does first of all. */
  abort(): void;
}

/** What these requests need of the service that owns the control. */
export interface DesktopControl {
  /** Runs it once the work before it is done. */
  enqueue<T>(operation: () => Promise<T>): Promise<T>;
  stopControl(): Promise<unknown>;
  markStopFailure(): void;
  readonly isShuttingDown: boolean;
}

/** Ends without a full stop: how to go on may follow. */
export const SCREEN_CAPTURE_FAILED =
  "Korvel could not take a picture of the screen. Switch Screen Recording off and on again for Korvel in System Settings";
