/*
 * Checks how readBody ends when the body doesn't end properly: through the caller's signal, or
 * through a stream that fails.
 */
import { expect, test } from "vitest";
import { readBody } from "./fetch-page";

const page = new URL("http://page.example/");

test("a page that never ends is given up with the turn that reads it", async () => {
  let isGivenUp = false;
  const endless = new ReadableStream<Uint8Array>({
    start: (body) => body.enqueue(Buffer.from("It begins")),
    cancel() {
      isGivenUp = true;
    },
  });
  // The stream gives one piece and then nothing, so only the abort can end the reading. Its reason
  // must come out unchanged, and the stream must be cancelled.
  const ending = new AbortController();
  const reading = readBody(page, new Response(endless), ending.signal);
  ending.abort(new Error("Stopped"));
  await expect(reading).rejects.toThrow("Stopped");
  expect(isGivenUp).toBe(true);
});

test("a page that breaks off is told as such", async () => {
  const broken = new ReadableStream({ pull: (body) => body.error(new TypeError("terminated")) });
  const reading = readBody(page, new Response(broken), new AbortController().signal);
  await expect(reading).rejects.toThrow("page.example broke off its answer.");
});
