import type { ComputerUseOperation, ComputerUseResult } from "@/api/types";
import type { DriverConnection, JsonObject } from "@/host/computer-use/driver/driver-connection";
import type { ComputerUseJob } from "@/host/computer-use/service/computer-use-job";
import type { HostClock } from "@/host/platform/platform";
import { pause } from "@/host/platform/waiting";
import { callOperation } from "../operations/call-operation";
import { failedResult } from "../results/failed-result";
import { captureArguments } from "./capture-arguments";

export interface CaptureOptions {
  readonly driver: DriverConnection;
  /** With the result of its action. */
  readonly job: ComputerUseJob;
  readonly signal: AbortSignal;
  readonly clock: HostClock;
  /** Nothing is known of a connection on which something failed. */
  readonly stopDriver: () => Promise<void>;
}

/** Windows move and fill for a moment after an action. Some never rest, so there is an end to the waiting. */
const MOST_STATES = 6;
const POLL_MS = 250;

/** Looks at what became of an action, so that the assistant needn't ask once more. Never rejects. */
export async function captureAfter(
  options: CaptureOptions,
  capture: ComputerUseOperation,
): Promise<ComputerUseResult> {
  const { driver, job, signal } = options;
  const { action } = capture;
  try {
    const args = await captureArguments(options, capture);
    if (!args) {
      return failedResult(
        "capture_window_unavailable",
        "The launched app showed no window to capture. Call list_windows to find one.",
      );
    }
    const isSettled = job.action !== "launch_app" && job.actionResult?.structured?.effect === "confirmed";
    if (action !== "get_window_state" || isSettled) return await callOperation(driver, action, args, signal);
    return await captureSettledWindow(options, args);
  } catch (error) {
    if (!job.cancelRequested) await options.stopDriver();
    const message = error instanceof Error ? error.message : String(error);
    return failedResult(
      "capture_after_failed",
      `The ${action} capture after the action did not complete: ${message}`,
    );
  }
}

async function captureSettledWindow(
  { driver, clock, signal }: CaptureOptions,
  args: JsonObject,
): Promise<ComputerUseResult> {
  const { query, ...whole } = args;
  const look = () =>
    callOperation(driver, "get_window_state", { ...whole, include_screenshot: false }, signal);
  let state = await look();
  for (let count = 1; count < MOST_STATES; count++) {
    await pause(clock, POLL_MS, signal);
    const next = await look();
    const isStable = next.text === state.text;
    state = next;
    if (isStable) break;
  }
  const wantsMore = query !== undefined || args.include_screenshot === true;
  return wantsMore ? callOperation(driver, "get_window_state", args, signal) : state;
}
