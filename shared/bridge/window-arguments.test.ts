/*
 * Passes an identity through writer and reader together, then checks that a missing or unknown
 * window type is refused.
 */
import { expect, it } from "vitest";
import { readWindowArguments, windowArguments } from "./window-arguments";

it("tells a window who it is", () => {
  // The equals sign inside "session=1" shows that a value is cut off after its prefix, not split
  // at "=".
  const popout = {
    windowType: "main-app",
    clientSessionId: "session=1",
    popoutWindowId: "popout-1",
  } as const;
  expect(readWindowArguments(["--headless", ...windowArguments(popout)])).toEqual({
    ...popout,
    serviceUrl: null,
    clientVersion: null,
  });
});

it.each([
  { args: ["--client-session-id=1"], error: "--korvel-window-type=<window-type>" },
  {
    args: ["--korvel-window-type=main"],
    error: '"main", expected main-app, notification, transcription, global-ask',
  },
])("refuses a window without a known kind: $args", ({ args, error }) => {
  expect(() => readWindowArguments(args)).toThrow(error);
});
