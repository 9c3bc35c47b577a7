/*
 * Runs one named work per message and posts one answer back: a result, a refusal or a failure as
 * text. An unknown name ends as a failure too, because the call stands inside the try.
 */
import { parentPort } from "node:worker_threads";
import { ServiceError } from "../contract/service-error";
import { type AskedWork, type DoneWork, works } from "./works";

parentPort?.on("message", async ({ name, input }: AskedWork) => {
  const work = works[name] as (...input: readonly unknown[]) => Promise<unknown>;
  let done: DoneWork;
  try {
    done = { result: await work(...input) };
  } catch (error) {
    done =
      error instanceof ServiceError
        ? { refusal: { status: error.status, detail: error.detail, extras: error.extras } }
        : { failure: String(error) };
  }
  // Buffers listed here are moved, not copied, and can't be read in this thread afterwards.
  parentPort?.postMessage(done, "result" in done ? [...buffersIn(done.result)] : []);
});

/** What is handed over needn't be copied, for which the service would have to stand still. */
function buffersIn(result: unknown): Set<ArrayBuffer> {
  if (result instanceof Uint8Array) {
    // Small ones may share theirs.
    const { buffer, byteLength } = result;
    // A view of 10 bytes in a buffer of 8192 is copied instead, since moving it would take its
    // neighbours along.
    return new Set(buffer instanceof ArrayBuffer && buffer.byteLength === byteLength ? [buffer] : []);
  }
  const inner = typeof result === "object" && result !== null ? Object.values(result) : [];
  return new Set(inner.flatMap((each) => [...buffersIn(each)]));
}
