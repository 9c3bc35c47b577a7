/*
 * Tests stored files from the start of an upload to their removal, mostly over HTTP against one
 * service that all tests share. An upload takes three steps: a session is started, the bytes are
 * posted to its signed address, and the upload is completed, which gives the address for reading.
 * The helpers below take these steps as one user. Ranges and room on the disk are tested directly,
 * without the service.
 */
import { readdirSync } from "node:fs";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { systemClock } from "@/shared/clock";
import { startTestService, type TestService } from "../testing";
import { byteRange } from "./byte-range";
import { checkDiskRoom } from "./disk-room";
import { files, filesFolder } from "./files";
import { removeUnfinishedUploads } from "./unfinished-uploads";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

async function startUpload(text: string, contentType = "text/plain") {
  // The size is counted in bytes, since a character such as é takes two. The name holds one too,
  // for the test of headers below.
  const body = { filename: "Notes é.txt", content_type: contentType, size: Buffer.byteLength(text) };
  const { data } = await service.as("user_ben").POST("/files/upload/start", { body });
  if (!data) throw new Error("No upload session");
  return { id: data.data.file.id, address: data.data.session_url };
}

/**
 * Doesn't check the answers on the way: a failed upload shows as an empty address and a missing
 * status.
 */
async function upload(text: string, contentType?: string) {
  const { id, address } = await startUpload(text, contentType);
  await fetch(address, { method: "POST", body: text });
  const params = { query: { file_id: id } };
  const { data } = await service.as("user_ben").POST("/files/upload/complete", { params });
  return { id, url: data?.data.signed_url ?? "", status: data?.data.status };
}

test("an uploaded file comes back whole and in parts", async () => {
  const { url, status } = await upload("0123456789");
  expect(status).toBe("ready");
  expect(await (await fetch(url)).text()).toBe("0123456789");
  const part = await fetch(url, { headers: { range: "bytes=2-4" } });
  expect(part.status).toBe(206);
  expect(part.headers.get("content-range")).toBe("bytes 2-4/10");
  expect(await part.text()).toBe("234");
});

test("an address that was changed, or is of another file, opens nothing", async () => {
  const [one, other] = [await upload("one"), await upload("other")];
  // The other file exists, so the answer is 403 for the signature and not 404 for an unknown id.
  expect((await fetch(one.url.replace(one.id, other.id))).status).toBe(403);
  expect((await fetch(one.url.replace(/expires=\d/, "expires=9"))).status).toBe(403);
});

test("a file counts as stored only once all its bytes are there", async () => {
  const { id, address } = await startUpload("twelve bytes");
  const complete = () =>
    service.as("user_ben").POST("/files/upload/complete", { params: { query: { file_id: id } } });
  // Only 6 of the 12 announced bytes are sent, so the upload is refused and can't be completed;
  // the same address then takes a full second try.
  expect((await fetch(address, { method: "POST", body: "twelve" })).status).toBe(400);
  expect((await complete()).response.status).toBe(409);
  await fetch(address, { method: "POST", body: "twelve bytes" });
  expect((await complete()).response.status).toBe(200);
});

test("a file that is sent again while the first try still runs is one of the two, whole", async () => {
  // Both texts are 9 bytes long, so their size can't tell them apart and only the content shows
  // which one was stored.
  const { id, address } = await startUpload("first try");
  let finishFirst = () => {};
  // Sends "first" and then stays open until finishFirst is called, which keeps the first request
  // running while the second one ends.
  const first = new ReadableStream({
    start(controller) {
      controller.enqueue(Buffer.from("first"));
      finishFirst = () => {
        controller.enqueue(Buffer.from(" try"));
        controller.close();
      };
    },
  });
  // Node's fetch demands duplex "half" for a body that is a stream.
  const slow = fetch(address, { method: "POST", body: first, duplex: "half" } as RequestInit);
  expect((await fetch(address, { method: "POST", body: "other try" })).status).toBe(204);
  const params = { query: { file_id: id } };
  const { data } = await service.as("user_ben").POST("/files/upload/complete", { params });
  finishFirst();
  // Whether the first request is accepted or fails doesn't matter here; it only has to be over
  // before the file is read.
  await slow.catch(() => undefined);
  expect(await (await fetch(data?.data.signed_url ?? "")).text()).toBe("other try");
});

test("a link to a file saves it and never takes the place of the page", async () => {
  const { id, url } = await upload("one");
  const params = { path: { file_id: id } };
  const { response } = await service.as("user_ben").GET("/files/{file_id}/view", { params, parseAs: "text" });
  // The name is percent-encoded as UTF-8, where é becomes %C3%A9.
  expect(response.headers.get("content-disposition")).toMatch(/^attachment; .*Notes%20%C3%A9\.txt$/);
  expect((await fetch(url)).headers.get("content-disposition")).toMatch(/^inline/);
});

test("a stored page can't run scripts when its address is opened", async () => {
  const { url } = await upload("<script>alert(1)</script>", "text/html");
  expect((await fetch(url)).headers.get("content-security-policy")).toMatch(/^sandbox; default-src 'none'/);
});

// The last byte of ten is number 9: "-30" asks for more than there is and starts at 0, "4-99" is
// cut to 9, and a start at 10 lies behind the end.
test.each([
  [undefined, undefined],
  ["bytes=0-", { start: 0, end: 9 }],
  ["bytes=-3", { start: 7, end: 9 }],
  ["bytes=-30", { start: 0, end: 9 }],
  ["bytes=4-99", { start: 4, end: 9 }],
  ["bytes=10-", "unsatisfiable"],
  ["bytes=0-1,4-5", undefined],
])("the range %s of ten bytes is %j", (header, expected) => {
  expect(byteRange(header, 10)).toEqual(expected);
});

test("an upload that nobody has finished for a day is gone, with what had come of it", async () => {
  const { id, address } = await startUpload("never sent to its end");
  const ready = await upload("whole");
  const unfinished = new AbortController();
  // Never closes, so the upload stays unfinished with its first bytes on the disk.
  const body = new ReadableStream({ start: (controller) => controller.enqueue(Buffer.from("never")) });
  const sending = fetch(address, {
    method: "POST",
    body,
    duplex: "half",
    signal: unfinished.signal,
  } as RequestInit).catch(() => undefined);
  const folder = filesFolder(service);
  const stored = () => readdirSync(folder).filter((name) => name.startsWith(id));
  // The bytes arrive in their own time, so the test waits until something under this id lies in
  // the folder.
  await vi.waitFor(() => expect(stored()).toHaveLength(1));
  // Moves only the clock that is handed to the clean-up; the running service keeps the real time.
  const later = (hours: number) => ({ ...systemClock, now: () => Date.now() + hours * 3_600_000 });
  // One hour below the limit of a day nothing may go, one hour above it both the bytes and the
  // record must.
  await removeUnfinishedUploads({ ...service, clock: later(23) });
  expect(stored()).toHaveLength(1);
  await removeUnfinishedUploads({ ...service, clock: later(25) });
  expect([stored(), files(service.store).get(id)]).toEqual([[], undefined]);
  // The finished file is just as old by that clock and has to survive.
  expect(await (await fetch(ready.url)).text()).toBe("whole");
  // Ends the request that is still open; its catch above takes the error.
  unfinished.abort();
  await sending;
});

test("files leave room on the disk for what people write", () => {
  // These blocks make 3 GiB free, of which 2 GiB must remain: 512 MiB fits and leaves 2.5 GiB,
  // while 2 GiB would leave only 1 GiB.
  const disk = () => ({ bavail: 3 * 2 ** 20, bsize: 1024 });
  expect(() => checkDiskRoom("", 2 ** 29, disk)).not.toThrow();
  expect(() => checkDiskRoom("", 2 ** 31, disk)).toThrow("disk of your workspace is full");
});
