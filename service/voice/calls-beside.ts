import { once } from "node:events";
import { fileURLToPath } from "node:url";
import { Worker } from "node:worker_threads";
import type { VoiceCalls } from "./own-calls";

const PROGRAM = fileURLToPath(new URL("calls-worker.mjs", import.meta.url));

export interface AskedCall {
  readonly id: number;
  readonly offer: string;
}

export interface AnsweredCall {
  readonly id: number;
  readonly sdp: string | undefined;
}

/**
 * Has calls answered in a thread of their own, which begins with the first one: keys, sound and packets would hold up
 * everybody who asks the service for something else.
 */
export function createCallsBeside(): VoiceCalls {
  const waiting = new Map<number, (sdp: string | undefined) => void>();
  let worker: Worker | undefined;
  let calls = 0;
  const start = () => {
    const started = new Worker(PROGRAM, { execArgv: [] });
    started.on("message", ({ id, sdp }: AnsweredCall) => {
      waiting.get(id)?.(sdp);
      waiting.delete(id);
    });
    started.on("error", (error) => console.error("All calls have ended", error));
    // The next call gets a new one.
    started.on("exit", () => {
      worker = undefined;
      for (const finish of waiting.values()) finish(undefined);
      waiting.clear();
    });
    // Nobody's end waits for it.
    started.unref();
    return started;
  };
  return {
    answer(offer) {
      worker ??= start();
      const asked: AskedCall = { id: ++calls, offer };
      worker.postMessage(asked);
      return new Promise((resolve) => waiting.set(asked.id, resolve));
    },
    async stop() {
      if (!worker) return;
      const ended = once(worker, "exit");
      worker.postMessage("stop");
      await ended;
    },
  };
}
