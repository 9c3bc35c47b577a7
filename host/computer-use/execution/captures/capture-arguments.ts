/*
 * Works out the arguments with which a look after an action is called. They pass through unchanged
 * unless the action was launch_app and its result holds a usable process id. Then that id is
 * filled in, and get_window_state also gets a window, which is polled for if the launch reported
 * none.
 */
import type { ComputerUseOperation } from "@/api/types";
import type { JsonObject } from "@/host/computer-use/driver/driver-connection";
import { pause } from "@/host/platform/waiting";
import { isRecord } from "@/shared/plain-values";
import { callOperation } from "../operations/call-operation";
import { isSystemId } from "../system-id";
import type { CaptureOptions } from "./capture-after";

/** An application that was just opened may need that long until it shows a window. */
const WINDOW_WAIT_MS = 5000;
const POLL_MS = 250;

/**
 * The arguments that a capture goes with. After an application was opened they lead to its window, which nobody could
 * name before. Null when it shows none.
 */
export async function captureArguments(
  options: CaptureOptions,
  { action, arguments: args = {} }: ComputerUseOperation,
): Promise<JsonObject | null> {
  const { job } = options;
  const launched = job.action === "launch_app" ? job.actionResult?.structured : null;
  const pid = launched?.pid;
  if (!launched || !isSystemId(pid)) return args;

  // A valid pid in the request stays; the launched one only fills a gap.
  const withProcess = isSystemId(args.pid) ? args : { ...args, pid };
  if (action === "list_windows") return withProcess;
  if (action !== "get_window_state") return args;
  if (isSystemId(args.window_id)) return withProcess;
  const windowId = await findWindow(options, pid, windowsOf(launched));
  // Here the launched pid replaces a given one, since the window was found for that process.
  return windowId === undefined ? null : { ...args, pid, window_id: windowId };
}

async function findWindow(
  { driver, clock, signal }: CaptureOptions,
  pid: number,
  launched: readonly DesktopWindow[],
): Promise<number | undefined> {
  const until = clock.now() + WINDOW_WAIT_MS;
  let windows = launched;
  // Windows that the launch already reported need no waiting.
  while (windows.length === 0 && clock.now() < until) {
    await pause(clock, POLL_MS, signal);
    const { structured } = await callOperation(driver, "list_windows", { pid }, signal);
    windows = windowsOf(structured);
  }
  // From window 3 and window 4, of which only 4 is on screen, this picks 4. With none on screen
  // the first is taken.
  const onScreen = windows.find((window) => window.is_on_screen === true);
  return (onScreen ?? windows[0])?.window_id;
}

interface DesktopWindow {
  readonly window_id: number;
  readonly is_on_screen?: unknown;
}

function windowsOf(structured: JsonObject | null): readonly DesktopWindow[] {
  const windows = structured?.windows;
  return Array.isArray(windows) ? windows.filter(isDesktopWindow) : [];
}

function isDesktopWindow(value: unknown): value is DesktopWindow {
  return isRecord(value) && isSystemId(value.window_id);
}
