/*
 * Sends a running service what could bring its whole process down, and asks after each attempt
 * whether it still answers. The attempts are unreadable addresses, sockets that hang up early, a
 * stored file with odd data and an error thrown from within. All tests share one service, so what
 * one of them stores or replaces is still there for the next unless it is undone.
 */
import { rmSync } from "node:fs";
import { connect } from "node:net";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { fileAddress, filePath, files, newFile, storeFile } from "../files/files";
import { people } from "../records/people";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const isWell = async () => (await fetch(`${service.address}/auth/login`)).ok;

/** Sends what a browser may be led to send, and hangs up without waiting for more than the first line. */
function ask(address: string, path: string, ...headers: string[]): Promise<string> {
  // Written to the socket by hand, because fetch would tidy up an address such as "//" before
  // sending it.
  const { port, host } = new URL(address);
  const lines = [`GET ${path} HTTP/1.1`, `Host: ${host}`, ...headers, "", ""];
  return new Promise((resolve, reject) => {
    const socket = connect(Number(port), "127.0.0.1", () => socket.write(lines.join("\r\n")));
    socket.once("error", reject);
    socket.once("data", (data) => {
      resolve(data.toString().split("\r\n", 1)[0] ?? "");
      // Resets the connection instead of closing it in order, so the service may still be writing
      // when the other end is gone.
      socket.resetAndDestroy();
    });
  });
}

// 300 letters are more than common file systems allow in one name, and "//" can't be resolved as a
// URL, since its host is empty.
test("an address that no file can have, or that none can read, ends nothing", async () => {
  // Without built pages there is none to show.
  expect(await ask(service.address, `/${"a".repeat(300)}`)).toMatch(/ (200|404) /);
  expect(await ask(service.address, "//")).toMatch(/ (200|404) /);
  expect(await ask(service.contentAddress, "//")).toMatch(/ 400 /);
  expect(await isWell()).toBe(true);
});

test("a refused socket whose other end has hung up ends nothing", async () => {
  const { port } = new URL(service.address);
  const upgrade =
    "GET /ws HTTP/1.1\r\nHost: elsewhere.example\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n";
  // Whether the reset comes before, during or after the refusal is a matter of timing, so twenty
  // sockets try it at once.
  await Promise.all(
    Array.from({ length: 20 }, async () => {
      const socket = connect(Number(port), "127.0.0.1");
      // Hanging up before the request has been written would leave the service nothing to refuse.
      await new Promise((resolve) => socket.write(upgrade, resolve));
      socket.resetAndDestroy();
    }),
  );
  expect(await isWell()).toBe(true);
});

test("a stored file with a broken name, an odd type or no bytes is that file's trouble only", async () => {
  const place = { organization_id: "org_northwind", owner_id: "user_ben", size: 3 };
  const store = (filename: string, content_type: string) =>
    storeFile(service, newFile(service, { ...place, filename, content_type }), "one");
  // The name holds half of a surrogate pair, which encodeURIComponent throws on, and the type
  // holds a line break, which Node refuses in a header.
  const odd = store("half a smile \ud83d.png", "image/png\r\nx: y");
  const answer = await fetch(fileAddress(service, odd));
  expect([answer.status, answer.headers.get("content-type")]).toEqual([200, "application/octet-stream"]);
  expect(await answer.text()).toBe("one");

  // As somebody's picture, the odd file now also touches the list of users, which must still come
  // whole.
  people(service.store).patch("user_ben", { avatar_file_id: odd.id });
  expect((await service.as("user_ana").GET("/users")).data?.data.length).toBeGreaterThan(1);
  expect(await isWell()).toBe(true);

  // Takes away the bytes but leaves the record, so the file is known and yet can't be opened.
  rmSync(filePath(service, odd));
  expect((await fetch(fileAddress(service, odd))).status).toBe(404);
});

test("an error nobody foresaw is told to who asked, and to nobody else", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  // Works only as long as files() gives the service this same object for its store.
  const broken = vi.spyOn(files(service.store), "get").mockImplementation(() => {
    throw new Error("unforeseen");
  });
  expect((await fetch(`${service.contentAddress}/files/x`)).status).toBe(500);
  // Put back before the last check, so that the service is asked in its normal state.
  broken.mockRestore();
  expect(log).toHaveBeenCalledOnce();
  log.mockRestore();
  expect(await isWell()).toBe(true);
});
