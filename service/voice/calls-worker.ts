/*
 * Answers calls inside the worker thread: each offer posted to it goes back answered under the
 * same id, and "stop" ends them all.
 */
import { parentPort } from "node:worker_threads";
import type { AnsweredCall, AskedCall } from "./calls-beside";
import { createVoiceCalls } from "./own-calls";

const calls = createVoiceCalls();

parentPort?.on("message", async (asked: AskedCall | "stop") => {
  if (asked === "stop") {
    await calls.stop();
    // In a worker this ends the thread and not the whole process.
    process.exit();
  }
  const answered: AnsweredCall = { id: asked.id, sdp: await calls.answer(asked.offer) };
  parentPort?.postMessage(answered);
});
