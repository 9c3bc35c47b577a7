import type { ComputerUseImage, ComputerUseRequest, ComputerUseResult } from "@/api/types";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";
import type { ComputerUseJob } from "./computer-use-job";

/** Carries out a request that this client has claimed, and words every result. */
export interface RequestExecution {
  /**
   * Called when the job has its turn. Null when the job was cancelled: nothing is submitted for it then. The deadline
   * is in milliseconds since 1970.
   */
  executeClaimedRequest(
    job: ComputerUseJob,
    request: ComputerUseRequest,
    deadline: number,
  ): Promise<ComputerUseResult | null>;
  /** What the assistant reads when the user stopped a claimed job. */
  stoppedResult(job: ComputerUseJob): ComputerUseResult;
  /** For an execution that threw. */
  unavailableResult(): ComputerUseResult;
  /** What to submit instead of a result that the service refused; null when nothing else would be taken either. */
  replacementResult(refused: ComputerUseResult, status: number): ComputerUseResult | null;
}

/** What the execution needs of the service that owns the control. */
export interface ExecutionControl {
  /**
   * Takes the control of the desktop for the job's chat, just before its operation goes to the driver. False when
   * another chat has it or the time is over: the job is cancelled then.
   */
  ensureChatGrant(job: ComputerUseJob): boolean;
  /** Tells the menu bar, the pages and the overlay. */
  setActivity(activity: ComputerUseActivity): void;
  /** Cancels the job when the service does. Ends by itself with the request, the job or the signal, and never fails. */
  monitorCancellation(job: ComputerUseJob, signal: AbortSignal): Promise<void>;
  /** Tries whether a picture of the screen can be taken. Ends the connection to the driver. */
  verifyScreenCapture(signal: AbortSignal): Promise<boolean>;
  /** Closes the connection to the driver. When nobody confirms its end, everything stays blocked and says so. */
  stopDriver(): Promise<void>;
}

/** The small window that shows what the assistant sees. Does nothing outside macOS. */
export interface ControlOverlay {
  /** Null hides it. The stop rejects while nobody confirms that the control ended. */
  update(activity: ComputerUseActivity | null, stop: () => Promise<unknown>): void;
  /** False when there is no window that could show the user what happens. */
  ensureReady(): Promise<boolean>;
  setPreview(image: ComputerUseImage): void;
}
