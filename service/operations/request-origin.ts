import { AsyncLocalStorage } from "node:async_hooks";

/** Whose request is being answered. What changes meanwhile was changed by them. */
export interface RequestOrigin {
  readonly userId: string | null;
  /** The window that sent the request. */
  readonly clientSessionId: string | null;
  readonly ipAddress: string | null;
}

const origins = new AsyncLocalStorage<RequestOrigin>();

export function answerFor<Answer>(origin: RequestOrigin, answer: () => Answer): Answer {
  return origins.run(origin, answer);
}

export function requestOrigin(): RequestOrigin | undefined {
  return origins.getStore();
}

export function clientSessionId(headers: Headers): string | null {
  return headers.get("korvel-client-info")?.match(/\bsession_id="([^"]*)"/)?.[1] ?? null;
}

/** Whether the client lets chats work the desktop on which it runs. */
export function takesDesktopRequests(headers: Headers): boolean {
  const capabilities = headers.get("korvel-client-info")?.match(/\bcapabilities="([^"]*)"/)?.[1];
  return capabilities?.split(/[,\s]+/).includes("computer_use") ?? false;
}
