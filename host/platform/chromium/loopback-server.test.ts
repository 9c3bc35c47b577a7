/*
 * Tests the loopback server over real connections, for requests it can't read and for a service
 * behind it that fails. `serveFrom` puts a client in front of such a service, and its responder
 * returns undefined so that every request is forwarded.
 */
import { once } from "node:events";
import { createServer, type RequestListener } from "node:http";
import { type AddressInfo, connect } from "node:net";
import { expect, onTestFinished, test } from "vitest";
import { serveLoopback } from "./loopback-server";

test("a request that nobody can read ends by itself, and the client goes on", async () => {
  const port = await serveLoopback(
    (port) => [`127.0.0.1:${port}`],
    {},
    () => Promise.resolve(new Response("here")),
  );
  // Written to a bare socket, because `fetch` refuses to send either of the broken requests.
  const ask = (line: string) =>
    new Promise<string>((resolve) => {
      let answer = "";
      const socket = connect(port, "127.0.0.1");
      socket.on("data", (data) => {
        answer += data;
      });
      socket.on("close", () => resolve(answer));
      socket.write(`${line} HTTP/1.1\r\nHost: 127.0.0.1:${port}\r\nConnection: close\r\n\r\n`);
    });
  // Building a `Request` throws for both: TRACE is a forbidden method, and the second address
  // doesn't parse. The connection closes without a byte, and the third request shows that the
  // server still runs.
  expect(await ask("TRACE /")).toBe("");
  expect(await ask("GET http://[/")).toBe("");
  expect(await ask("GET /")).toContain("here");
});

/** A client whose pages come from a service that answers like this. */
async function serveFrom(answer: RequestListener) {
  const service = createServer(answer).listen(0, "127.0.0.1");
  onTestFinished(() => void service.close());
  await once(service, "listening");
  const address = `http://127.0.0.1:${(service.address() as AddressInfo).port}`;
  const port = await serveLoopback(
    (port) => [`127.0.0.1:${port}`],
    { service: address },
    () => undefined,
  );
  return `http://127.0.0.1:${port}`;
}

test("a file of a page comes although the service broke off the first connection", async () => {
  let requests = 0;
  const client = await serveFrom((request, response) => {
    requests += 1;
    // Ends the connection before any header is sent, so a GET may still be repeated.
    if (requests === 1) request.socket.destroy();
    else response.end("code");
  });
  expect(await fetch(`${client}/page.js`).then((answer) => answer.text())).toBe("code");
  // What may have changed something isn't sent twice.
  requests = 0;
  const change = await fetch(`${client}/change`, { method: "POST", body: "once" });
  expect([change.status, requests]).toEqual([502, 1]);
});

test("a file that breaks off fails, instead of keeping its page waiting", async () => {
  const client = await serveFrom((request, response) => {
    response.writeHead(200, { "Content-Length": 100 });
    // Four of the promised 100 bytes go out before the connection breaks, so the headers have
    // already reached the client and no 502 can replace them.
    response.write("half", () => request.socket.destroy());
  });
  await expect(fetch(`${client}/page.js`).then((answer) => answer.text())).rejects.toThrow();
});
