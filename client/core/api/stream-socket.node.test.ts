/*
 * Runs `fetchStream` in Node against a test service, with the page globals it needs stubbed. The
 * `WebSocket` stub records each socket in `opened` and sends `cookie` as a browser would. Events
 * published by the service travel through the socket into response bodies, where `readEvents`
 * picks out their ids. The trial desk brings about outages and refusals, and each test starts with
 * a service and a module of its own.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import { startTestService, type TestService } from "@/service/testing";
import { SHOWN_USER_HEADER } from "@/shared/service-client/client-info";

const EVENTS = "/api/users/me/events/stream";

let service: TestService;
let fetchStream: typeof import("./stream-socket").fetchStream;
/** What the browser sends along with all that it opens. */
let cookie: string;
let opened: WebSocket[];

beforeEach(async () => {
  service = await startTestService();
  cookie = service.signIn("user_ben");
  opened = [];
  vi.stubGlobal("location", new URL(service.address));
  vi.stubGlobal("localStorage", { getItem: () => null });
  vi.stubGlobal(
    "WebSocket",
    class extends WebSocket {
      constructor(address: string) {
        // The cookie is read when a socket is made, so a later sign-in reaches only the sockets
        // opened after it.
        super(address, { headers: { cookie, origin: service.address } });
        // Pages needn't listen to these.
        this.on("error", () => {});
        opened.push(this);
      }
    },
  );
  // The module remembers its socket and whether one ever opened. Without a fresh copy, the last
  // test would inherit that from earlier ones and get a network error instead of its own request.
  vi.resetModules();
  ({ fetchStream } = await import("./stream-socket"));
});
afterEach(async () => {
  vi.unstubAllGlobals();
  await service.stop();
});

const open = async (address = EVENTS, init: RequestInit = {}) =>
  fetchStream(new Request(service.address + address, init));
const publish = () => service.userEvents.publish("user_ben", { event: "inbox_changed" });

/** Reads on until so many events have come; they may arrive in one piece or in several. */
async function readEvents(reader: ReadableStreamDefaultReader<string> | undefined, count: number) {
  let text = "";
  // Splitting yields one part more than there are events. For a count of 1, text without events
  // has 1 part and reading goes on; the first event makes 2 and ends it. A stream that ends early
  // gives fewer ids, and a broken one rejects.
  while (text.split("event: ").length <= count) {
    const { done, value } = (await reader?.read()) ?? { done: true };
    if (done) break;
    text += value;
  }
  return [...text.matchAll(/^id: (.+)$/gm)].map(([, id]) => id);
}
const readerOf = ({ body }: Response) => body?.pipeThrough(new TextDecoderStream()).getReader();

test("streams share one socket; when it is lost they go on behind what they had", async () => {
  // The first call stores its socket before it waits for anything, so the second finds it there
  // although it isn't open yet.
  const [one, other] = await Promise.all([open(), open()]);
  expect(opened).toHaveLength(1);
  const [first, second] = [readerOf(one), readerOf(other)];
  publish();
  const [id] = await readEvents(first, 1);
  expect(await readEvents(second, 1)).toEqual([id]);

  service.trialDesk.change({ outage: true });
  await expect(readEvents(first, 1)).rejects.toThrow("network error");
  // A socket has opened before, so a failed connection counts as a passing loss and doesn't lead
  // to a request by `fetch`.
  await expect(open()).rejects.toThrow("network error");
  service.trialDesk.change({ outage: false });
  // No stream is open at this moment. The event arrives because the next one asks for what came
  // after `id`.
  publish();
  const missed = await readEvents(readerOf(await open(`${EVENTS}?after=${id}`)), 1);
  expect(missed).toHaveLength(1);
  expect(missed).not.toEqual([id]);
});

test("whoever leaves a stream ends that one alone", async () => {
  const controller = new AbortController();
  const [left, kept] = [readerOf(await open(EVENTS, { signal: controller.signal })), readerOf(await open())];
  controller.abort();
  await expect(readEvents(left, 1)).rejects.toThrow("aborted");
  // Both streams share a socket, so this event arrives only if leaving one didn't close the socket
  // under the other.
  publish();
  expect(await readEvents(kept, 1)).toHaveLength(1);
});

test("a socket opens what requests may open, and no more", async () => {
  const status = async (...request: Parameters<typeof open>) => (await open(...request)).status;
  expect(await status("/api/users/me")).toBe(404);
  expect(await status("/api/chats/chat_unknown/stream")).toBe(404);
  // The socket carries the cookie of user_ben while the header names user_ana. In the next case a
  // cookie among the request's headers doesn't change whose socket it is.
  expect(await status(EVENTS, { headers: { [SHOWN_USER_HEADER]: "user_ana" } })).toBe(401);
  const ofAna = service.signIn("user_ana");
  expect(await status(EVENTS, { headers: { cookie: ofAna, [SHOWN_USER_HEADER]: "user_ana" } })).toBe(401);
  service.trialDesk.change({ rules: [{ match: EVENTS, delay_ms: 0, refusal: 500, times: 1 }] });
  // Only a 401 makes `fetchStream` try again; other refusals are returned as they come.
  expect(await status()).toBe(500);
});

test("after another sign-in the stream opens with the browser's new cookie", async () => {
  await open();
  const sessions = await (await fetch(`${service.address}/trial-desk/sessions`)).json();
  for (const { id } of sessions) {
    await fetch(`${service.address}/trial-desk/sessions/${id}`, { method: "DELETE" });
  }
  // A 401 over a socket that was already there is tried again over a new one. A 401 over the new
  // one is returned, so a browser without a valid session doesn't reconnect forever.
  expect((await open()).status).toBe(401);
  cookie = service.signIn("user_ben");
  expect((await open()).status).toBe(200);
});

test("where no socket gets through, each stream has a request of its own", async () => {
  // The outage begins before any socket has opened, which is the one case that falls back to
  // `fetch`.
  service.trialDesk.change({ outage: true });
  vi.stubGlobal("fetch", async () => new Response("by request"));
  expect(await (await open()).text()).toBe("by request");
});
