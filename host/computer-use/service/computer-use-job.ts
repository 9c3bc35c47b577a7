import type { ComputerUseNotification, ComputerUseResult } from "@/api/types";

/** One request of a chat that this client has accepted, from its arrival until the service has the result. */
export interface ComputerUseJob {
  readonly notification: ComputerUseNotification;
  /** Ends whatever the job waits for. */
  readonly abort: AbortController;
  /** Nothing more is done for it: the user, the service or a lost grant ended it. */
  cancelRequested: boolean;
  /** The operation's name. Null until the request is claimed, and for the catalogue. */
  action: string | null;
  executionToken: string | null;
  /** The driver has the operation, so it may take effect whatever happens next. */
  wasDispatched: boolean;
  /** Null until the driver's catalogue told. */
  readOnly: boolean | null;
  /** What the service is to get. */
  result: ComputerUseResult | null;
  /** What the operation itself gave, while a capture after it still runs. */
  actionResult: ComputerUseResult | null;
  /** The service may offer the request once more: it is remembered for a while, so that it can't run twice. */
  retainReplayGuard: boolean;
  readonly receivedAt: number;
}

export function createJob(notification: ComputerUseNotification, receivedAt: number): ComputerUseJob {
  return {
    notification,
    abort: new AbortController(),
    cancelRequested: false,
    action: null,
    executionToken: null,
    wasDispatched: false,
    readOnly: null,
    result: null,
    actionResult: null,
    retainReplayGuard: false,
    receivedAt,
  };
}
