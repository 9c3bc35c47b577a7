/*
 * Turns a window's identity into command-line style arguments and back. Both directions share one
 * table of prefixes, so a written value is found again under the same key. Arguments may stand in
 * any order among others, and just the window type is required.
 */
import { WINDOW_TYPES, type WindowType } from "./bridge";

/** Who a window is. The host gives it to the window's bridge script as arguments. */
export interface WindowIdentity {
  windowType: WindowType;
  clientSessionId: string | null;
  popoutWindowId: string | null;
  serviceUrl: string | null;
  clientVersion: string | null;
}

const PREFIXES = {
  windowType: "--korvel-window-type=",
  clientSessionId: "--client-session-id=",
  popoutWindowId: "--popout-window-id=",
  serviceUrl: "--korvel-service-url=",
  clientVersion: "--korvel-client-version=",
} as const;

export function windowArguments(
  identity: Pick<WindowIdentity, "windowType"> & Partial<WindowIdentity>,
): string[] {
  return (Object.keys(PREFIXES) as (keyof typeof PREFIXES)[]).flatMap((key) => {
    const value = identity[key];
    // An empty string is left out just like null, so it reads back as null.
    return value ? [PREFIXES[key] + value] : [];
  });
}

export function readWindowArguments(args: readonly string[]): WindowIdentity {
  // The first match wins, and a prefix with nothing behind it gives "", not null.
  const read = (key: keyof typeof PREFIXES) =>
    args.find((arg) => arg.startsWith(PREFIXES[key]))?.slice(PREFIXES[key].length) ?? null;
  return {
    windowType: checkWindowType(read("windowType")),
    clientSessionId: read("clientSessionId"),
    popoutWindowId: read("popoutWindowId"),
    serviceUrl: read("serviceUrl"),
    clientVersion: read("clientVersion"),
  };
}

function checkWindowType(value: string | null): WindowType {
  if (value === null) throw new Error(`Missing argument ${PREFIXES.windowType}<window-type>`);
  // Returning the list's own entry gives the narrow type without a cast.
  const type = WINDOW_TYPES.find((known) => known === value);
  if (!type) throw new Error(`Unknown window type "${value}", expected ${WINDOW_TYPES.join(", ")}`);
  return type;
}
