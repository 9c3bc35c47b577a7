/*
 * Checks that `openFirstLink` emits the address on macOS only, while on Windows it stays among the
 * start arguments.
 */
import { expect, test } from "vitest";
import { createMemoryPlatform } from "../memory/memory-platform";
import { ControlDesk, type ControlDeskOptions } from "./control-desk";

test.each([
  { system: "macos", handedOver: ["korvel://app/m/memo_1"] },
  { system: "windows", handedOver: [] },
] as const)("on $system a client that starts for a link is handed $handedOver", ({ system, handedOver }) => {
  // The link stands second, so it has to be found by its form and not by its place.
  const startArguments = ["--flag", "korvel://app/m/memo_1"];
  const platform = createMemoryPlatform({ system, startArguments });
  const opened: string[] = [];
  platform.application.on("open-address", ({ address }) => opened.push(address));
  // The rest of the desktop has no part in it.
  new ControlDesk(platform as unknown as ControlDeskOptions).openFirstLink();
  expect(opened).toEqual(handedOver);
});
