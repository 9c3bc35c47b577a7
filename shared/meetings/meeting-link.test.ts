/*
 * Checks which link is taken from a calendar provider's raw data, and which system is named for
 * it. The rows cover the order of the sources, the shapes of host that count, and values that must
 * give no link at all.
 */
import { expect, test } from "vitest";
import { resolveMeetingLink } from "./meeting-link";

const ZOOM = "https://northwind.zoom.us/j/123";
const TEAMS = "https://teams.microsoft.com/l/meetup-join/abc";
/**
 * The phone entry stands first, so the video link is found only by its type and not by its
 * position. Without a name the solution's name is empty, which brings out the fallback
 * "Conference".
 */
const video = (uri: string, name = "") => ({
  entryPoints: [
    { entryPointType: "phone", uri: "tel:+1" },
    { entryPointType: "video", uri },
  ],
  conferenceSolution: { name },
});

// Providers are tried in the order of their table, not of the text: Zoom wins in the second row
// although the Teams address stands before it.
test.each([
  ["an address in angle brackets", { description: `Join <${ZOOM}>` }, "Zoom", ZOOM],
  ["the provider that comes first", { description: `${TEAMS} or ${ZOOM}` }, "Zoom", ZOOM],
  [
    "any case of letters",
    { description: "HTTPS://MEET.google.com/abc" },
    "Google Meet",
    "HTTPS://MEET.google.com/abc",
  ],
  ["no address that isn't encrypted", { description: "http://northwind.zoom.us/j/1" }, null, null],
  ["no host further down", { description: "https://a.b.zoom.us/j/1" }, null, null],
  ["no host that only ends alike", { description: "https://evilzoom.us/j/1" }, null, null],
  [
    "an unknown system before the description",
    { onlineMeeting: { joinUrl: "https://meet.halden.example/1" }, description: ZOOM },
    "Online Meeting",
    "https://meet.halden.example/1",
  ],
  [
    "Google's own field as it is",
    { hangoutLink: "https://x.example", description: ZOOM },
    "Google Meet",
    "https://x.example",
  ],
  [
    "a conference without a name",
    { conferenceData: video("https://x.example/1") },
    "Conference",
    "https://x.example/1",
  ],
  ["a conference by phone only", { conferenceData: video(""), description: ZOOM }, "Zoom", ZOOM],
  [
    "no program of the computer, but what follows",
    { onlineMeeting: { joinUrl: "file:///bin/sh" }, hangoutLink: "ms-settings:x", description: ZOOM },
    "Zoom",
    ZOOM,
  ],
  ["nothing in a script", { conferenceData: video("javascript:alert(1)", "Zoom") }, null, null],
  [
    "nothing in broken fields",
    { onlineMeeting: 1, conferenceData: { entryPoints: {} }, description: null },
    null,
    null,
  ],
])("finds %s", (_, raw, system, link) => {
  // Both fields are compared, so a rejected link must leave the system null too.
  expect(resolveMeetingLink({ provider_data: { raw } })).toEqual({ system, link });
});
