/*
 * Publishes versions through the form of the trial desk on a running test service, then reads the
 * release documents over HTTP as a client would.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { clientVersion } from "@/shared/env/version";
import { startTestService, type TestService } from "../testing";

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const read = async (path: string) => (await fetch(service.address + path)).json();
const publish = (versions: Record<string, string>) =>
  fetch(`${service.address}/trial-desk`, {
    method: "POST",
    body: new URLSearchParams({ do: "releases", ...versions }),
  });

test("a version published at the trial desk reaches those who follow its channel", async () => {
  await publish({ web_candidate: "2.0.0-s20270108.1", desktop: "1.5.0", web: "" });
  expect(await read("/app-releases/served.json")).toEqual({ version: clientVersion(), channel: "stable" });
  // The same path with the candidate query answers from "web_candidate" instead of "web".
  expect(await read("/app-releases/served.json?korvel_rc=1")).toEqual({
    version: "2.0.0-s20270108.1",
    channel: "release-candidate",
  });
  // No desktop candidate was published, so that field shows the client's own version although the
  // stable one is 1.5.0.
  expect(await read("/app-releases/manifest.json")).toMatchObject({
    latestVersion: "1.5.0",
    latestReleaseCandidateVersion: clientVersion(),
  });

  // A refused version must leave the state alone: after the 422 the manifest still says 1.5.0.
  expect((await publish({ desktop: "newest" })).status).toBe(422);
  expect(await read("/app-releases/manifest.json")).toMatchObject({ latestVersion: "1.5.0" });
});
