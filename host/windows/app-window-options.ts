import type { SystemInfo } from "@/host/platform/platform";
import type { Point, WindowLook, WindowOptions } from "@/host/platform/window";
import type { WindowIdentity } from "@/shared/bridge/window-arguments";
import { windowArguments } from "@/shared/bridge/window-arguments";
import { env } from "@/shared/env/host-env";
import { MIN_WINDOW_SIZE } from "./main-window/window-bounds";

/** Centred in the room that the sidebar's head leaves for them, which grows with the page's zoom. */
export function windowButtonPosition(zoomFactor = 1): Point {
  return { x: 16, y: Math.round(23 * zoomFactor - 6) };
}

/** How every window looks and works that shows the client's main page. */
export function appWindowOptions(
  system: SystemInfo["name"],
  identity: Partial<WindowIdentity>,
  bounds: WindowOptions["bounds"],
  titleBar: WindowLook["titleBar"],
): WindowOptions {
  const service = { serviceUrl: env.KORVEL_SERVER_BASE_URL, clientVersion: env.VERSION };
  return {
    bounds,
    minimumSize: MIN_WINDOW_SIZE,
    pageArguments: windowArguments({ windowType: "main-app", ...service, ...identity }),
    acceptsFirstClick: true,
    ...(system !== "linux" && { frame: "hidden-title-bar" }),
    ...(system === "macos" && { transparent: true, look: { windowButtonPosition: windowButtonPosition() } }),
    ...(system === "windows" && { look: { titleBar } }),
  };
}
