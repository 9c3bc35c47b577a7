/*
 * Builds what tests of the execution run against: driver answers, a driver made of callbacks,
 * requests, and a DesktopExecution whose neighbours are replaced. startExecution ties these
 * together around a single job and gives out the object that its fakes read. A test can change a
 * flag there, even while a request runs, and look at the stops, previews and calls afterwards.
 */
import type { ComputerUseOperation, ComputerUseRequest } from "@/api/types";
import type {
  DriverAnswer,
  DriverConnection,
  JsonObject,
} from "@/host/computer-use/driver/driver-connection";
import { createJob } from "@/host/computer-use/service/computer-use-job";
import type { ExecutionControl } from "@/host/computer-use/service/computer-use-neighbours";
import { recordingLog } from "@/host/logging/testing";
import type { Unsubscribe } from "@/host/platform/events";
import { MemoryClock } from "@/host/platform/memory/memory-clock";
import { DesktopExecution } from "./desktop-execution";

/**
 * Without structured data the key structuredJson is absent, so the answer doesn't count as one
 * whose data was left out.
 */
export const answerOf = (text: string, structured?: object): DriverAnswer => ({
  text,
  images: [],
  ...(structured && { structuredJson: JSON.stringify(structured) }),
  isError: false,
  degraded: false,
});

type Tool = (args: JsonObject, signal: AbortSignal) => DriverAnswer | Promise<DriverAnswer>;

/**
 * What isReadOnly goes by here, since the scripted catalogue is empty and has no annotations to
 * tell it.
 */
const OBSERVATIONS = ["get_desktop_state", "get_window_state", "list_windows", "verify_state"];

/** A driver whose operations answer what a test says, and what it was asked: "click {"x":1}". */
export function scriptedDriver(tools: Readonly<Record<string, Tool>>) {
  const calls: string[] = [];
  const driver: DriverConnection = {
    catalogue: { version: "1.2.3", tools: [] },
    isReadOnly: (name) => OBSERVATIONS.includes(name),
    async callTool(name, args, signal) {
      // A call whose signal is already aborted throws before it is noted, so calls holds only what
      // got through. An operation that nobody scripted is noted first and then rejected.
      signal.throwIfAborted();
      calls.push(`${name} ${JSON.stringify(args)}`);
      const tool = tools[name];
      if (!tool) throw new Error(`Nobody expects ${name}`);
      return tool(args, signal);
    },
  };
  return { driver, calls };
}

/**
 * The token has 32 characters, the fewest that the validation accepts. The operation is spread
 * over the fixed fields, and capture_after is absent unless a capture is given.
 */
export const actionRequest = (
  operation: ComputerUseOperation,
  capture?: ComputerUseOperation,
): ComputerUseRequest => ({
  request_type: "action",
  execution_token: "t".repeat(32),
  account_scope: "user:user_1",
  expires_in_ms: 120_000,
  ...operation,
  ...(capture && { capture_after: capture }),
});

const SHORT_MS = 1000;

/** Short pauses are over at once, since what a test waits for between them takes real time. */
class HurriedClock extends MemoryClock {
  /**
   * A pause of up to 1000 ms moves the clock on as soon as it is set, and its callback runs on a
   * later turn of the event loop. At a time of 0, a pause of 500 makes it 500 at once, and
   * cancelling doesn't turn it back. Longer ones, such as a deadline, are left to MemoryClock.
   */
  override after(ms: number, run: () => void): Unsubscribe {
    if (ms > SHORT_MS) return super.after(ms, run);
    this.set(this.now() + ms);
    const timer = setImmediate(run);
    return () => clearImmediate(timer);
  }
}

/** The execution of one job, between a scripted driver and a service that lets it do everything. */
export function startExecution(tools: Readonly<Record<string, Tool>> = {}) {
  const clock = new HurriedClock();
  const { driver, calls } = scriptedDriver(tools);
  const job = createJob({ requestId: "request_1", chatId: "chat_1", runId: "run_1", claimSecret: "s" }, 0);
  const test = {
    accessibility: true,
    screenRecording: true,
    isRestartPending: false,
    takesPictures: true,
    isOverlayReady: true,
    grants: true,
    stops: 0,
    previews: [] as string[],
  };
  const control: ExecutionControl = {
    ensureChatGrant: () => test.grants,
    setActivity() {},
    // Resolves only on an abort, so that no cancellation comes from the service by itself.
    monitorCancellation: (_job, signal) =>
      new Promise((resolve) => signal.addEventListener("abort", () => resolve())),
    verifyScreenCapture: async () => test.takesPictures,
    async stopDriver() {
      test.stops++;
    },
  };
  const execution = new DesktopExecution({
    control,
    clock,
    log: recordingLog(),
    runtime: { get: async () => driver },
    access: {
      permissionStatus: () => test,
      // A getter, because a plain property would keep the value from the time when the execution
      // was built.
      get isRestartPending() {
        return test.isRestartPending;
      },
      screenCapture: "unchecked",
    },
    overlay: {
      ensureReady: async () => test.isOverlayReady,
      setPreview: ({ data_base64 }) => void test.previews.push(data_base64),
    },
    activeUserId: () => "user_1",
  });
  /** The last argument is the time that the service allows. */
  const run = (request: unknown, ms = 120_000) => {
    // The job has to know its action before it is executed. A catalog request has none, which
    // becomes null.
    job.action = (request as ComputerUseRequest).action ?? null;
    // The deadline is a point in time on the test's clock, not a duration: at 5000, the default
    // gives 125,000.
    return execution.executeClaimedRequest(job, request as ComputerUseRequest, clock.now() + ms);
  };
  return { run, execution, job, clock, driver, calls, test };
}
