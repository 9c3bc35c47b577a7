import { connect } from "node:net";
import { expect, test } from "vitest";
import { serveLoopback } from "./loopback-server";

test("a request that nobody can read ends by itself, and the client goes on", async () => {
  const port = await serveLoopback(
    (port) => [`127.0.0.1:${port}`],
    {},
    () => Promise.resolve(new Response("here")),
  );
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
  expect(await ask("TRACE /")).toBe("");
  expect(await ask("GET http://[/")).toBe("");
  expect(await ask("GET /")).toContain("here");
});
