import type { DriverRuntime } from "@/host/computer-use/driver/driver-connection";
import type { Activity } from "./activity";
import type { ChatGrant } from "./chat-grant";
import type { ComputerUseApi } from "./computer-use-api";
import type { ComputerUseJob } from "./computer-use-job";
import { OperationQueue } from "./operation-queue";

export interface AcceptedJob extends ComputerUseJob {
  readonly api: ComputerUseApi;
}

/** Who works the desktop, and whether anybody may. */
export class ControlState {
  readonly runtime: DriverRuntime;
  readonly grant: ChatGrant;
  readonly activity: Activity;
  /** All that the driver does and every loss of a grant, one at a time. */
  readonly queue = new OperationQueue();
  /** At most one request is unfinished at a time. */
  activeJob: AcceptedJob | null = null;
  /** The account whose chat has the grant. */
  ownerApi: ComputerUseApi | null = null;
  /** Nothing may happen on the desktop until a stop is confirmed. */
  isBlocked = false;
  /** Turns that the user stopped: they get no further control. */
  readonly stoppedRuns = new Set<string>();

  constructor(runtime: DriverRuntime, grant: ChatGrant, activity: Activity) {
    this.runtime = runtime;
    this.grant = grant;
    this.activity = activity;
  }

  /** False when the driver may go on: everything is blocked then, and says so. */
  async stopDriver(): Promise<boolean> {
    const isConfirmed = await this.runtime.stop();
    if (!isConfirmed) this.markStopFailure();
    return isConfirmed;
  }

  markStopFailure(): void {
    this.isBlocked = true;
    this.activity.showStopFailure();
  }

  /** Between two requests the chat still has the control, or nobody has. */
  restoreReadyActivity(): void {
    if (this.isBlocked) return;
    const { current } = this.grant;
    if (!current || this.grant.isExpired()) this.activity.clear();
    else this.activity.set({ action: null, phase: "ready", startedAt: current.startedAt });
  }
}
