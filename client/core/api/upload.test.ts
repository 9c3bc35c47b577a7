/*
 * Checks what `uploadServiceFile` does before any bytes leave: it settles the content type,
 * refuses files that are too large and heeds an abort. A fake service records the requests, so the
 * tests can also tell which were not made.
 */
import { expect, test } from "vitest";
import { fakeService } from "@/client/testing/fake-service";
import { guessContentType } from "@/shared/files/content-type";
import { uploadServiceFile } from "./upload";

// Endings count regardless of case, and a blank type counts as none. "constructor" is a name that
// plain objects inherit, so it must not pass for a known ending.
test.each([
  ["notes.MD", "", "text/markdown"],
  ["view.tsx", " ", "text/plain"],
  ["Makefile", "", "application/octet-stream"],
  ["a.constructor", "", "application/octet-stream"],
  ["photo.md", "image/png", "image/png"],
])("%s of type %j is sent as %s", (name, type, expected) => {
  expect(guessContentType({ name, type })).toBe(expected);
});

test("a file over the limit fails before any request", async () => {
  const service = fakeService();
  // One byte more than 10 × 1024 × 1024.
  const file = new File([new Uint8Array(10_485_761)], "film.mov");
  await expect(uploadServiceFile(file)).rejects.toMatchObject({
    name: "FileTooLargeError",
    detail: "File is too large, must be less than 10MB",
  });
  expect(service.requests).toEqual([]);
});

test("an upload given up while it starts sends no bytes", async () => {
  const abortController = new AbortController();
  const service = fakeService({
    "POST /files/upload/start": () => {
      // The abort comes while the first request is being answered, so neither the bytes nor the
      // completing request may follow.
      abortController.abort();
      return Response.json({ data: { session_url: "/nowhere", file: { id: "file_1" } } });
    },
  });
  const upload = uploadServiceFile(new File(["a"], "a.txt"), { source: "feedback", abortController });
  await expect(upload).rejects.toMatchObject({ name: "AbortError" });
  expect(service.asked()).toEqual(["POST /files/upload/start"]);
  expect(await service.requests[0]?.json()).toMatchObject({ is_listed: false, source: "feedback", size: 1 });
});
