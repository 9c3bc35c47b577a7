import { parentPort } from "node:worker_threads";
import { type AskedWork, type DoneWork, works } from "./works";

parentPort?.on("message", async ({ name, input }: AskedWork) => {
  const work = works[name] as (...input: readonly unknown[]) => Promise<unknown>;
  let done: DoneWork;
  try {
    done = { result: await work(...input) };
  } catch (error) {
    done = { failure: String(error) };
  }
  parentPort?.postMessage(done);
});
