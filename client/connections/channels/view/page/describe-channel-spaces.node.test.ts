/*
 * Checks the whole sentence for one and for several spaces, with and without a rail that people
 * can customise, and before and after connecting.
 */
import { expect, test } from "vitest";
import { describeChannelSpaces } from "./describe-channel-spaces";

// The columns are count, connected, customizable and the expected text, in the order that the
// title's placeholders use them.
test.each([
  [1, true, false, "GitHub added this page to your navigation rail."],
  [2, true, false, "GitHub added these pages to your navigation rail."],
  [
    1,
    true,
    true,
    "GitHub added an optional page to your navigation rail. Pin it from More to keep it in view.",
  ],
  [
    2,
    false,
    true,
    "Connecting GitHub adds optional pages to your navigation rail. Pin them from More to keep them in view.",
  ],
])("%i spaces, connected: %s, customizable: %s", (count, connected, customizable, text) => {
  expect(describeChannelSpaces({ connectionName: "GitHub", count, connected, customizable })).toBe(text);
});
