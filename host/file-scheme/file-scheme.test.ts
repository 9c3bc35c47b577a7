/*
 * Sends requests for the file scheme through an in-memory platform to one local HTTP server, which
 * plays both the service's API and the storage its answers point to. A request first asks the API
 * route for an address, then fetches that address, and the storage branch keeps what it receives
 * so that a test can look at the headers sent. The two tables at the end call the address helpers
 * directly and need no server.
 */
import { createServer, type IncomingMessage, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, describe, expect, it } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { createApiClient } from "@/shared/service-client/create-api-client";
import { fileIdOf, isFileSource } from "./file-address";
import { registerFileScheme } from "./file-scheme";

/** Answers as the service under /api, and as its file storage elsewhere. */
let server: Server;
let origin: string;
const stored: IncomingMessage[] = [];
/**
 * An id listed here gets this address in place of one on the local server. It is turned down
 * before it is fetched, so nothing leaves the machine.
 */
const addresses: Record<string, string> = {
  elsewhere: "https://files.korvel.example.org/file_1?signature=secret",
};

beforeAll(async () => {
  server = createServer((request, response) => {
    // A lookup without redirect=false, or with more than one path segment as its id, would fall
    // through to the storage branch and get "film" in place of JSON.
    const id = request.url?.match(/^\/api\/files\/(\w+)\/view\?redirect=false$/)?.[1];
    if (id === "missing") response.writeHead(404, { "content-type": "application/json" }).end("{}");
    else if (id) {
      const url = addresses[id] ?? `${origin}/${id}?signature=secret`;
      response.writeHead(200, { "content-type": "application/json" }).end(JSON.stringify({ data: { url } }));
    } else if (request.url?.startsWith("/moved")) {
      // The handler fetches with redirects set to fail, so this ends as a 502 although /film
      // itself would answer.
      response.writeHead(302, { location: "/film" }).end();
    } else {
      stored.push(request);
      // The cookie is here to be dropped: of these headers, and those Node adds such as the date,
      // a page may see just the range and the type.
      response
        .writeHead(206, { "content-range": "bytes 0-3/9", "content-type": "video/mp4", "set-cookie": "a=b" })
        .end("film");
    }
  });
  // Port 0 lets the system pick a free one, so the origin is known only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => server.close());

function openScheme() {
  const platform = createMemoryPlatform();
  const log = recordingLog();
  const { fetchClient } = createApiClient({
    baseUrl: `${origin}/api`,
    getAccessToken: async () => null,
    getAppInfoHeader: async () => ({}),
    onSignOut: () => {},
    on418Response: () => {},
  });
  registerFileScheme({ platform, api: fetchClient, serviceUrl: origin, log });
  // Bound because the tests take it out of the object and call it on its own.
  return { request: platform.network.request.bind(platform.network), log };
}

describe("a stored file", () => {
  it("comes in the asked-for range, with no header that pages shouldn't have", async () => {
    const response = await openScheme().request("korvel-file://file/film", {
      headers: { range: "bytes=0-3" },
    });
    expect([response.status, await response.text()]).toEqual([206, "film"]);
    expect(Object.fromEntries(response.headers)).toEqual({
      "content-range": "bytes 0-3/9",
      "content-type": "video/mp4",
    });
    expect(stored.at(-1)?.headers.range).toBe("bytes=0-3");
  });

  it.each([
    { id: "file/extra", status: 400, text: "Invalid file URL" },
    { id: "missing", status: 404, text: "File not accessible" },
    { id: "elsewhere", status: 502, text: "File URL is not fetchable" },
    { id: "moved", status: 502, text: "Failed to fetch file URL" },
  ])("that can't be had answers $status: $id", async ({ id, status, text }) => {
    const { request, log } = openScheme();
    const response = await request(`korvel-file://file/${id}`);
    expect([response.status, await response.text()]).toEqual([status, text]);
    // For "elsewhere" and "moved" the handler logs the storage address, whose query must be cut
    // off first.
    expect(JSON.stringify(log.lines)).not.toContain("secret");
  });
});

// The id comes out decoded, but an encoded slash or a broken escape yields none.
it.each([
  ["korvel-file://file/file_1", "file_1"],
  ["korvel-file://file/a%20b", "a b"],
  ["korvel-file://file/a%2Fb", undefined],
  ["korvel-file://file/%", undefined],
  ["korvel-file://other/file_1", undefined],
  ["https://file/file_1", undefined],
])("%s names the file %s", (address, id) => {
  expect(fileIdOf(address)).toBe(id);
});

// The service's own host counts even on another port, here 8443. Plain http fails against this
// https service, while the tests above use an http service and http files.
it.each([
  ["https://eu.korvel-storage.example/file_1", true],
  ["http://eu.korvel-storage.example/file_1", false],
  ["https://evil-korvel.example/file_1", false],
  ["https://service.test:8443/file_1", true],
  ["http://service.test/file_1", false],
])("%s is a place of files: %s", (address, expected) => {
  expect(isFileSource(address, "https://service.test")).toBe(expected);
});
