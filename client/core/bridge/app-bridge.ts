import type { AppBridge } from "@/shared/bridge/bridge";
import { browserBridge } from "./browser-bridge";

/** The way to the desktop host. In a browser every call succeeds and does nothing. */
export const appBridge: AppBridge = globalThis.appBridge ?? browserBridge;
