import type { DriverAnswer } from "./driver-connection";
import { DRIVER_VERSION } from "./worker/driver-version";
import type { DriverModule, DriverWorker, WorkerMetadata } from "./worker/driver-worker";

const TOOLS = [
  { name: "click", description: "Click", inputSchema: {} },
  {
    name: "get_desktop_state",
    description: "Look",
    inputSchema: {},
    annotations: { readOnlyHint: true },
  },
];

/** A driver as a test plays it. */
export class FakeWorker implements DriverWorker {
  executionMode = "private-worker";
  identity: WorkerMetadata = { isEmbedded: true, processId: 4711, driverVersion: DRIVER_VERSION };
  answer: DriverAnswer = { text: "", images: [], isError: false, degraded: false };
  /** Whether it ends when it is told to. */
  closes = true;
  isReleased = false;
  end = () => {};
  readonly ended = new Promise<void>((resolve) => {
    this.end = resolve;
  });

  metadata = async () => this.identity;
  catalogueJson = async () => JSON.stringify({ tools: TOOLS });
  callTool = async () => this.answer;

  shutdown(): Promise<void> {
    if (this.closes) this.end();
    return this.ended;
  }

  release(): void {
    this.isReleased = true;
  }
}

/** Starts the given drivers one after the other. Undefined stands for one that doesn't start. */
export function fakeDriver(...workers: readonly (FakeWorker | undefined)[]) {
  const left = [...workers];
  return async (): Promise<DriverModule> => ({
    async createPrivateWorker() {
      const worker = left.shift();
      if (!worker) throw new Error("The driver didn't start");
      return worker;
    },
  });
}
