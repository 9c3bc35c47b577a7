import { fileURLToPath } from "node:url";
import { Worker } from "node:worker_threads";
import { ServiceError } from "../contract/service-error";
import { requestOrigin } from "../operations/request-origin";
import type { AskedWork, DoneWork, Works } from "./works";

const PROGRAM = fileURLToPath(new URL("worker.mjs", import.meta.url));
const MEMORY_MB = 512;

interface WaitingWork extends AskedWork {
  finish(done: DoneWork): void;
}

/** By who asked: whoever wants much waits behind everybody else's next one. */
const waiting = new Map<string, WaitingWork[]>();
let current: WaitingWork | undefined;
let worker: Worker | undefined;

/** Does beside the service what would hold up everybody. One work is done at a time. */
export function inWorker<Name extends keyof Works>(
  name: Name,
  ...input: Parameters<Works[Name]>
): Promise<Awaited<ReturnType<Works[Name]>>> {
  return new Promise((resolve, reject) => {
    const asker = requestOrigin()?.userId ?? "";
    const finish = (done: DoneWork) => {
      if ("failure" in done) reject(new Error(done.failure));
      else if ("refusal" in done) {
        const { status, detail, extras } = done.refusal;
        reject(new ServiceError(status, detail, extras));
      }
      // The worker answers what the work of that name does.
      else resolve(done.result as Awaited<ReturnType<Works[Name]>>);
    };
    waiting.set(asker, [...(waiting.get(asker) ?? []), { name, input, finish }]);
    if (!current) doNext();
  });
}

function doNext(): void {
  const [next] = waiting;
  current = undefined;
  if (!next) return;
  const [asker, [work, ...others]] = next;
  waiting.delete(asker);
  if (others.length > 0) waiting.set(asker, others);
  current = work;
  worker ??= startWorker();
  worker.postMessage({ name: work?.name, input: work?.input });
}

function startWorker(): Worker {
  const started = new Worker(PROGRAM, {
    execArgv: [],
    resourceLimits: { maxOldGenerationSizeMb: MEMORY_MB },
  });
  const finish = (done: DoneWork) => {
    const finished = current;
    doNext();
    finished?.finish(done);
  };
  started.on("message", finish);
  // Out of memory, as a rule. The next work gets a new one.
  started.on("error", (error) => {
    worker = undefined;
    finish({ failure: String(error) });
  });
  // Nobody's end waits for it.
  started.unref();
  return started;
}
