/*
 * Tries the trial desk from outside, over HTTP, against one running service that all tests share.
 * Most of them switch something through the state route and then look at what an ordinary client
 * of the service gets. Since the state is shared, what a test switches has to be put back before
 * the next one begins.
 */
import { afterAll, afterEach, beforeAll, expect, test } from "vitest";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
// Goes to the desk directly and not over HTTP. Only these three fields are put back; a test that
// changes another, such as the assistant's speed, has to restore it itself.
afterEach(() => void service.trialDesk.change({ outage: false, rules: [], flags: {} }));
afterAll(() => service.stop());

/**
 * Extra headers let a test pose as a page by sending an origin; without them the request counts as
 * one from a program.
 */
const set = (changes: object, headers = {}) =>
  fetch(`${service.address}/trial-desk/state`, {
    method: "PATCH",
    headers: { "content-type": "application/json", ...headers },
    body: JSON.stringify(changes),
  });

test("an outage breaks requests and open streams until the service is back", async () => {
  const ben = service.as("user_ben");
  const { response } = await ben.GET("/users/me/events/stream", { parseAs: "stream" });
  const stream = response.body?.getReader();
  // Waits for a first piece, so that the stream is known to be running before the outage starts.
  await stream?.read();
  await set({ outage: true });
  // This read was not answered before the outage, so it has to fail and not end quietly as a
  // finished stream would.
  await expect(stream?.read()).rejects.toThrow();
  await expect(ben.GET("/users/me")).rejects.toThrow();
  // The desk has to answer during an outage as well, or the outage couldn't be ended from here.
  await set({ outage: false });
  expect((await ben.GET("/users/me")).response.status).toBe(200);
});

test("a refusal reaches only the requests it was made for, as often as asked", async () => {
  // The address of the features request doesn't contain the match, so it leaves the rule unused.
  // The first request for the user takes it, 1 - 1 leaves 0 and the rule is removed, and the
  // second is answered as usual.
  await set({ rules: [{ match: "/users/me", refusal: 418, times: 1 }] });
  const ben = service.as("user_ben");
  expect((await ben.GET("/features")).response.status).toBe(200);
  expect((await ben.GET("/users/me")).error).toMatchObject({ status_code: 418 });
  expect((await ben.GET("/users/me")).response.status).toBe(200);
});

test("changes can fail while everything can still be read", async () => {
  // The match is only a part of the address, so it covers the pinned items below it too. Reading
  // them passes because the rule skips GET.
  await set({ rules: [{ match: "/users/me", changes_only: true, refusal: 500 }] });
  const ben = service.as("user_ben");
  const body = { item_type: "folder", item_id: "folder_product" } as const;
  expect((await ben.POST("/users/me/pinned-items", { body })).response.status).toBe(500);
  expect((await ben.GET("/users/me/pinned-items")).response.status).toBe(200);
});

test("who was too fast hears when to come again", async () => {
  await set({ rules: [{ match: "/users/me", refusal: 429 }] });
  const { response } = await service.as("user_ben").GET("/users/me");
  // The rule says nothing of a waiting time; the service adds the header to a 429 by itself.
  expect([response.status, response.headers.get("retry-after")]).toEqual([429, "2"]);
});

test("a flag switched at the desk reaches everybody signed in", async () => {
  await set({ flags: { staff: true } });
  const { data } = await service.as("user_ben").GET("/features");
  expect(data?.data).toContainEqual({ handle: "staff", value: true });
});

test("an expired session is refused", async () => {
  const cookie = service.signIn("user_mila");
  const sessions = await (await fetch(`${service.address}/trial-desk/sessions`)).json();
  // The list carries no secrets, so the session can't be found by its cookie. The last one of this
  // user is taken for the one just signed in.
  const id = sessions.findLast((each: { user_id: string }) => each.user_id === "user_mila").id;
  await fetch(`${service.address}/trial-desk/sessions/${id}`, { method: "DELETE" });
  // The cookie is still the same and is sent again; only the session behind it has ended.
  expect((await service.client(cookie).GET("/users/me")).response.status).toBe(401);
});

test("pages of other origins switch nothing, and only loopback pages become the desktop client's", async () => {
  // The origin is judged before the body, so a change that would be valid gets 403 here.
  expect((await set({ outage: true }, { origin: "http://localhost:9" })).status).toBe(403);
  // Sent without an origin, this passes that check and fails at the schema: 200 is not among the
  // refusals.
  expect((await set({ rules: [{ refusal: 200 }] })).status).toBe(422);
  const register = (pages_origin: string, headers = {}) =>
    fetch(`${service.address}/trial-desk/desktop`, {
      method: "POST",
      headers: { "content-type": "application/json", ...headers },
      body: JSON.stringify({ pages_origin }),
    });
  expect((await register("https://elsewhere.example")).status).toBe(422);
  // The address would do, as the accepted registration below shows; it is the origin header that
  // makes this one fail.
  expect((await register("http://127.0.0.1:5123", { origin: service.address })).status).toBe(422);
  const ask = () =>
    fetch(`${service.address}/api/features`, { headers: { origin: "http://127.0.0.1:5123" } });
  // Asked before and after the registration, so that the header is known to come from it.
  expect((await ask()).headers.get("access-control-allow-origin")).toBeNull();
  expect((await register("http://127.0.0.1:5123")).status).toBe(204);
  expect((await ask()).headers.get("access-control-allow-origin")).toBe("http://127.0.0.1:5123");
});

// The first case sends JSON where the page expects the fields of a form, the second sends JSON
// that breaks off.
test.each([
  ["", "{}"],
  ["/desktop/action", "{"],
])("what can't be read at /trial-desk%s is refused as such", async (path, body) => {
  const headers = { "content-type": "application/json" };
  const { status } = await fetch(`${service.address}/trial-desk${path}`, { method: "POST", headers, body });
  expect(status).toBe(422);
});
