/*
 * Runs the API client against a real HTTP server on this machine, so that the tests see the
 * headers and paths that actually arrive. The server records each request and answers with the
 * status that a test has set. Both are shared by the tests and reset before each one, and the
 * server listens anew each time. The last tests call the header builders directly.
 */
import { createServer, type IncomingHttpHeaders } from "node:http";
import type { AddressInfo } from "node:net";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { buildClientInfoHeader, clientInfoHeader } from "./client-info";
import { createApiClient } from "./create-api-client";
import { fillPath } from "./fill-path";

const requests: { url?: string; headers: IncomingHttpHeaders }[] = [];
let status = 200;
/**
 * The status is read when a request arrives, so a test must set it before the call it is meant
 * for.
 */
const service = createServer((request, response) => {
  requests.push({ url: request.url, headers: request.headers });
  response.writeHead(status, { "Content-Type": "application/json" }).end('{"data":{}}');
});

beforeEach(async () => {
  // Emptied in place, because the server's handler keeps pushing into this same array.
  requests.length = 0;
  status = 200;
  // Port 0 lets the system pick a free one, which is known only once the server listens:
  // `client()` has to be called inside a test.
  await new Promise<void>((done) => service.listen(0, "127.0.0.1", done));
});
afterEach(() => new Promise((done) => service.close(done)));

function client(token: () => string | null = () => "secret") {
  const onSignOut = vi.fn();
  const on418Response = vi.fn();
  const api = createApiClient({
    baseUrl: `http://127.0.0.1:${(service.address() as AddressInfo).port}/api`,
    getAccessToken: async () => token(),
    getAppInfoHeader: async () => ({ "Korvel-Client-Info": "plain", "User-Agent": "Korvel-Client/1" }),
    onSignOut,
    on418Response,
  });
  return { ...api, onSignOut, on418Response };
}

test("a caller's own description stays, agent and token come from the client", async () => {
  const { fetchClient } = client();
  await fetchClient.GET("/users/me");
  // Header names ignore case, so the lower-case description counts as the caller's own and stays,
  // while the other two are overwritten.
  await fetchClient.GET("/users/me", {
    headers: { "korvel-client-info": "able", "User-Agent": "other", Authorization: "Bearer other" },
  });
  expect(requests.map(({ headers }) => [headers["korvel-client-info"], headers["user-agent"]])).toEqual([
    ["plain", "Korvel-Client/1"],
    ["able", "Korvel-Client/1"],
  ]);
  expect(requests.every(({ headers }) => headers.authorization === "Bearer secret")).toBe(true);
});

test("a refused request tells whose token was refused, though the account changed meanwhile", async () => {
  let token: string | null = "old";
  const { fetchClient, onSignOut, on418Response } = client(() => token);
  status = 401;
  const answer = fetchClient.GET("/users/me");
  // Once the server has the request, its token is fixed as "old". Switching earlier could let the
  // client read "new" for it.
  await vi.waitFor(() => expect(requests).toHaveLength(1));
  token = "new";
  expect((await answer).response.status).toBe(401);
  expect(onSignOut).toHaveBeenCalledExactlyOnceWith("old");
  status = 418;
  await fetchClient.GET("/users/me");
  expect(on418Response).toHaveBeenCalledOnce();
});

test("an id from outside can't lead to another operation", async () => {
  expect(fillPath("/chats/{chat_id}/stream", { chat_id: "a/../b?c" })).toBe("/chats/a%2F..%2Fb%3Fc/stream");
  const { fetchClient } = client();
  for (const chat_id of ["..", ".", ""]) {
    await expect(
      fetchClient.POST("/chats/{chat_id}/interrupt", { params: { path: { chat_id } } }),
    ).rejects.toThrow();
  }
  // The path is filled before anything is sent, so a refused id never reaches the server.
  expect(requests).toEqual([]);
});

// The Android text also contains "Linux" and the iPhone one "Mac", so these rows fail if the order
// of the systems changes.
test.each([
  ["Mozilla/5.0 (Windows NT 10.0; Win64; x64)", "windows", "10.0"],
  ["Mozilla/5.0 (Linux; Android 14; Pixel 8)", "android", "14"],
  ["Mozilla/5.0 (iPhone; CPU iPhone OS 17_4_1 like Mac OS X)", "ios", "17.4.1"],
  ["Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)", "macos", "10.15.7"],
  ["Mozilla/5.0 (X11; Linux x86_64)", "linux", "unknown"],
  ["curl/8", "unknown", "unknown"],
])("%s describes itself as %s %s", (userAgent, os, version) => {
  expect(buildClientInfoHeader({ version: "1.2.3", userAgent, sessionId: "s1" })["Korvel-Client-Info"]).toBe(
    `version="1.2.3", platform="web", os="${os}", os_version="${version}", session_id="s1"`,
  );
});

test("what is unknown about a client is left out, not sent empty", () => {
  expect(clientInfoHeader({ version: "1", platform: "desktop", os: "linux", os_version: "6" })).toEqual({
    "Korvel-Client-Info": 'version="1", platform="desktop", os="linux", os_version="6"',
  });
});
