import { env } from "@/shared/env/page-env";

/** Whether the page runs inside the desktop client, not in a browser. */
export function isDesktopApp(): boolean {
  return env.DESKTOP_ENV;
}

/** Whether keys are those of a Mac: Cmd for shortcuts, glyphs on key caps. */
export function isMacPlatform(): boolean {
  const platform = globalThis.navigator?.platform;
  return platform === undefined || /Mac|iPhone|iPad|iPod/.test(platform);
}

export function isMacUserAgent(): boolean {
  return /mac/i.test(navigator.userAgent);
}

export function isWindowsUserAgent(): boolean {
  return /win/i.test(navigator.userAgent);
}
