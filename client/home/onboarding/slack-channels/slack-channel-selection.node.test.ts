/*
 * Checks under which key a channel is held, and how the limit on a choice treats adding, repeating
 * and removing. It needs no page, since these are plain functions on maps.
 */
import { expect, test } from "vitest";
import {
  changeChoice,
  choiceOf,
  MAX_SELECTED_SLACK_CHANNELS,
  slackChannelSelectionKey,
  toSlackChannelSelection,
} from "./slack-channel-selection";

// A null id, a null workspace and missing data all end in the same key and in a null
// slack_team_id.
test.each([
  ["T9:C123", "T9", { key: "C123", label: "general", data: { slack_team: { id: "T9" } } }],
  ["unknown:C123", null, { key: "C123", label: "general", data: { slack_team: { id: null } } }],
  ["unknown:C123", null, { key: "C123", label: "general", data: { slack_team: null } }],
  ["unknown:C123", null, { key: "C123", label: "general" }],
])("%s is one choice", (key, slack_team_id, option) => {
  expect(slackChannelSelectionKey(option)).toBe(key);
  expect(toSlackChannelSelection(option)).toEqual({ channel_id: "C123", slack_team_id });
});

test("500 channels can be chosen, and not one more", () => {
  // One more than fits: C0 to C500.
  const options = Array.from({ length: MAX_SELECTED_SLACK_CHANNELS + 1 }, (_, index) => ({
    key: `C${index}`,
  }));
  expect(changeChoice(new Map(), options, true)).toBeUndefined();
  // Leaves out C0, so that exactly 500 fit and C0 is the one too many below.
  const full = changeChoice(new Map(), options.slice(1), true) ?? new Map();
  expect(full.size).toBe(MAX_SELECTED_SLACK_CHANNELS);
  expect(changeChoice(full, options.slice(0, 1), true)).toBeUndefined();
  // What is chosen already doesn't count twice, and too many can be made fewer.
  expect(changeChoice(full, options.slice(1, 3), true)?.size).toBe(MAX_SELECTED_SLACK_CHANNELS);
  // choiceOf applies no limit, so this holds 501, and removing C0 brings it to 500.
  const tooMany = choiceOf(options.map(toSlackChannelSelection));
  expect(changeChoice(tooMany, options.slice(0, 1), false)?.size).toBe(MAX_SELECTED_SLACK_CHANNELS);
});
