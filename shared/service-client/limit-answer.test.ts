/*
 * Checks that an answer is cut off at its byte limit and that a shorter one passes unchanged.
 */
import { expect, test } from "vitest";
import { limitAnswer } from "./limit-answer";

test("an answer without an end fails at its limit, and what sends it is told to stop", async () => {
  let isStopped = false;
  const endless = new ReadableStream<Uint8Array>({
    pull: (controller) => controller.enqueue(new Uint8Array(1000)),
    cancel: () => {
      isStopped = true;
    },
  });
  // Pieces hold 1000 bytes, so ten just fit and the eleventh, making 11,000, fails the answer.
  const answer = limitAnswer(new Response(endless), 10_000, new Error("Too long"));
  await expect(answer.text()).rejects.toThrow("Too long");
  expect(isStopped).toBe(true);
  const short = limitAnswer(Response.json({ version: "1.0.0" }), 100, new Error("Too long"));
  expect(await short.json()).toEqual({ version: "1.0.0" });
});
