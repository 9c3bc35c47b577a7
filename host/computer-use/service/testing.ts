import type { ComputerUseNotification, ComputerUseRequest, ComputerUseResult } from "@/api/types";
import type { DriverConnection } from "@/host/computer-use/driver/driver-connection";
import { recordingLog } from "@/host/logging/testing";
import { MemoryClock } from "@/host/platform/memory/memory-clock";
import { MINUTE_MS } from "@/shared/durations";
import type { FetchClient } from "@/shared/service-client/create-api-client";
import type { ComputerUseJob } from "./computer-use-job";
import type { ExecutionControl, RequestExecution } from "./computer-use-neighbours";
import { ComputerUseService } from "./computer-use-service";

export const notificationOf = (
  requestId: string,
  { chatId = "chat_1", runId = "run_1" } = {},
): ComputerUseNotification => ({ requestId, chatId, runId, claimSecret: "secret" });

export const resultOf = (text: string): ComputerUseResult => ({
  text,
  images: [],
  structured: null,
  is_error: false,
  error_code: null,
  outcome_uncertain: false,
  degraded: false,
  capture: null,
});

const CLICK: ComputerUseRequest = {
  request_type: "action",
  execution_token: "t".repeat(32),
  account_scope: "user:user_1",
  action: "click",
  expires_in_ms: MINUTE_MS,
};

type Work = (job: ComputerUseJob, control: ExecutionControl) => Promise<ComputerUseResult | null>;

/** The service of the host between a driver and a backend that do what a test tells them. */
export function startComputerUseService() {
  const clock = new MemoryClock();
  const log = recordingLog();
  /** What reached the backend: "user_1 claim request_1". */
  const exchanges: string[] = [];
  /** What the menu bar, the overlay and the pages were told. */
  const phases: (string | null)[] = [];
  const test = {
    userId: "user_1",
    isEnabled: true,
    /** The driver confirms its end. */
    closes: true,
    isOpen: false,
    /** The status of each kind of exchange; 200 where none is given. */
    status: {} as Partial<Record<string, number>>,
    /** What the backend says of a request while it is carried out. */
    requestStatus: new Promise<string>(() => {}),
    work: (async (job, control) => {
      control.setActivity({ action: job.action, phase: "running", startedAt: clock.now() });
      if (!control.ensureChatGrant(job)) return null;
      test.isOpen = true;
      job.wasDispatched = true;
      return resultOf("done");
    }) as Work,
  };

  const speakAs = (userId: string) => {
    const answer = async (path: string, init: { params: { path: object }; body?: object }) => {
      const kind = path.slice(path.lastIndexOf("/") + 1);
      const { chat_id, computer_request_id: id = chat_id } = init.params.path as Record<string, string>;
      if (kind === "status") return { data: { data: { status: await test.requestStatus } }, response: OK };
      const { reason, result } = (init.body ?? {}) as { reason?: string; result?: ComputerUseResult };
      exchanges.push([userId, kind, id, reason ?? result?.text].filter(Boolean).join(" "));
      const status = test.status[kind] ?? 200;
      return { data: status === 200 ? { data: CLICK } : undefined, response: { status } };
    };
    return { POST: answer, GET: answer } as unknown as FetchClient;
  };

  const service = new ComputerUseService({
    clock,
    log,
    client: { asActiveAccount: () => speakAs(test.userId), headersWithCapabilities: () => ({}) },
    bridge: { sendToAllAppWindows() {} },
    overlay: { update() {}, ensureReady: async () => true, setPreview() {} },
    menuBarTray: { setComputerUseActivity: (activity) => void phases.push(activity?.phase ?? null) },
    access: {
      isComputerUseEnabled: () => test.isEnabled,
      async setComputerUseEnabled(enabled) {
        test.isEnabled = enabled;
        return { enabled, permissions: null };
      },
      checkScreenRecordingAtStart() {},
    },
    runtime: {
      get active() {
        return test.isOpen;
      },
      get: async () => ({}) as DriverConnection,
      async stop() {
        if (test.closes) test.isOpen = false;
        return !test.isOpen;
      },
      verifyScreenCapture: async () => true,
    },
    createPermissionRequests: () => ({
      requestPermission: async () => ({ enabled: true, permissions: null }),
      verifyScreenCapture: async () => true,
      verifyScreenCaptureNow: async () => true,
      abort() {},
    }),
    createExecution: (control): RequestExecution => ({
      async executeClaimedRequest(job) {
        const monitor = new AbortController();
        void control.monitorCancellation(job, monitor.signal);
        try {
          return await test.work(job, control);
        } finally {
          monitor.abort();
        }
      },
      stoppedResult: () => resultOf("stopped"),
      unavailableResult: () => resultOf("unavailable"),
      replacementResult: ({ text }, status) => (status === 413 ? resultOf(`shorter ${text}`) : null),
    }),
  });
  return { service, clock, log, exchanges, phases, test };
}

const OK = { status: 200 };

/** An action that goes on until its job is ended. */
export const untilStopped: Work = async (job, control) => {
  control.setActivity({ action: job.action, phase: "running", startedAt: 0 });
  if (!control.ensureChatGrant(job)) return null;
  job.wasDispatched = true;
  await new Promise((resolve) => job.abort.signal.addEventListener("abort", resolve));
  return null;
};
