/*
 * Checks what pages may send and use: the headers rewritten for certain hosts, and the permissions
 * granted on Windows. Both run against the in-memory platform, which gives back the resulting
 * headers and decisions.
 */
import { expect, it } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { env } from "@/shared/env/host-env";
import { rewriteRequestHeaders } from "./request-headers";
import { setUpWindowsMediaPermissions } from "./windows-permissions";

it("names the client to the service, and the web app to embedded players", () => {
  const { network } = createMemoryPlatform();
  rewriteRequestHeaders(network, env);
  const sent = (address: string) =>
    Object.fromEntries(network.headersOf(address, { "user-agent": "Browser" }));
  // An exact match, so it also shows that the service gets no referer.
  expect(sent(`${env.KORVEL_API_BASE_URL}/users/me`)).toEqual({ "user-agent": env.USER_AGENT });
  expect(sent("https://www.youtube-nocookie.com/embed/1")).toEqual({
    "user-agent": "Browser",
    referer: env.KORVEL_WEB_BASE_URL,
  });
  // Ends in "youtube.com" without being a subdomain of it, so the wildcard must not match.
  expect(sent("https://notyoutube.com/")).toEqual({ "user-agent": "Browser" });
});

it("refuses what pages have no use for, with one warning each", () => {
  const platform = createMemoryPlatform({ system: "windows" });
  const log = recordingLog();
  setUpWindowsMediaPermissions(platform, log);
  const asked = ["media", "geolocation", "geolocation"].map((name) =>
    platform.permissions.pagePermission(name, "request"),
  );
  // The second request for geolocation is refused like the first but adds no warning, since
  // refused names are remembered.
  expect(asked).toEqual([true, false, false]);
  // Filtered by level because the setup also logs a line of information.
  expect(log.lines.filter(({ level }) => level === "warn")).toMatchObject([
    { message: "Unhandled Windows permission request: geolocation" },
  ]);
});
