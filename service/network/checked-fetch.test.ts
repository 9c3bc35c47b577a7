/*
 * Checks `checkedFetch` against two servers on this machine: the test service itself, and a
 * neighbour that says "Hello" or, at `/onward`, redirects to the service. `tryFetch` turns either
 * the body or the reason of a refusal into a string, so one comparison covers both. The system
 * picks the neighbour's port, so addresses can be built only inside the tests, after `beforeAll`.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, expect, test } from "vitest";
import { startTestService, type TestService } from "../testing";
import type { Scope } from "./checked-addresses";
import { checkedFetch, closedReason } from "./checked-fetch";

const neighbour = createServer((request, response) => {
  if (request.url !== "/onward") return void response.end("Hello");
  response.writeHead(302, { location: service.address }).end();
});
let service: TestService;
let port: number;

beforeAll(async () => {
  service = await startTestService();
  await new Promise<void>((resolve) => neighbour.listen(0, resolve));
  port = (neighbour.address() as AddressInfo).port;
});
afterAll(async () => {
  neighbour.closeAllConnections();
  neighbour.close();
  await service.stop();
});

async function tryFetch(address: string, scope: Scope): Promise<string> {
  const url = new URL(address);
  return checkedFetch(service, url, scope).then(
    (response) => response.text(),
    (error) => closedReason(error) ?? `${error}`,
  );
}

test.each(["localhost", "127.0.0.1", "2130706433", "[::ffff:127.0.0.1]", "0.0.0.0"])(
  "%s is reached only where it is named, and Korvel never",
  async (host) => {
    expect(await tryFetch(`http://${host}:${port}/`, "public")).toContain("private network");
    expect(await tryFetch(`http://${host}:${port}/`, "named")).toBe("Hello");
    // The port tells these from the neighbour. It is compared before the address is judged
    // private, so even `public` hears this reason.
    for (const own of [service.address, service.contentAddress]) {
      const address = `http://${host}:${new URL(own).port}/`;
      expect(await tryFetch(address, "named")).toBe("Korvel isn't reached this way.");
      expect(await tryFetch(address, "public")).toBe("Korvel isn't reached this way.");
    }
  },
);

test("a redirect is answered and not followed", async () => {
  const { status } = await checkedFetch(service, new URL(`http://localhost:${port}/onward`), "named");
  expect(status).toBe(302);
});
