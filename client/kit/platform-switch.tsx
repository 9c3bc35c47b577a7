import type { ReactNode } from "react";
import { isDesktopApp, isMacUserAgent } from "@/client/core/device/device";

interface PlatformSwitchProps {
  /** Inside the desktop client, on any system. */
  readonly desktop?: ReactNode;
  /** Inside the desktop client on macOS, in place of `desktop`. */
  readonly mac?: ReactNode;
  /** Outside the desktop client. */
  readonly browser?: ReactNode;
}

/** Shows what fits where the page runs, and nothing where that is missing. */
export function PlatformSwitch({ desktop, mac, browser }: PlatformSwitchProps): ReactNode {
  if (!isDesktopApp()) return browser;
  return (isMacUserAgent() && mac) || desktop;
}
