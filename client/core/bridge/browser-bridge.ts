/*
 * Answers bridge calls where no desktop host exists; `on` still returns a function, so callers can
 * stop listening as usual.
 */
import type { AppBridge } from "@/shared/bridge/bridge";

export const browserBridge: AppBridge = {
  windowType: "main-app",
  clientSessionId: null,
  popoutWindowId: null,
  serviceUrl: null,
  clientVersion: null,
  logger: console,
  on: () => () => {},
  once: () => {},
  removeAllListeners: () => {},
  invoke: () => Promise.resolve(undefined),
  send: () => false,
};
