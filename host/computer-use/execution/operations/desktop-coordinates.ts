import type { DriverConnection, JsonObject } from "@/host/computer-use/driver/driver-connection";
import { isSystemId } from "../system-id";

/** Connections that have given a picture of the whole screen, off which coordinates can be read. */
const withScreenshot = new WeakSet<DriverConnection>();

export function noteDesktopScreenshot(driver: DriverConnection): void {
  withScreenshot.add(driver);
}

export function hasDesktopScreenshot(driver: DriverConnection): boolean {
  return withScreenshot.has(driver);
}

/** Whether they name a place on the screen. With a window, coordinates are those of its own picture. */
export function areDesktopCoordinates({
  x,
  y,
  element_index: element,
  pid,
  window_id: window,
}: JsonObject): boolean {
  const isPlace = x !== undefined || y !== undefined;
  return isPlace && element === undefined && !(isSystemId(pid) && isSystemId(window));
}
