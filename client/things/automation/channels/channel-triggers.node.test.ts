/*
 * Checks the pure functions that edit a list of channel entries and turn it into what is saved.
 * Entries are built by hand, passed through one or more edits and compared as plain data. Within a
 * test the list that one edit returns is often the input of the next, so an index always refers to
 * the list as it stands at that step.
 */
import { expect, test } from "vitest";
import type { BlueprintChannelOption } from "@/api/types";
import {
  addPhrase,
  type ChannelEntry,
  getChannelReplyMode,
  listChannels,
  setMention,
  setPhrase,
  toChannelWriteList,
  toggleChannel,
} from "./channel-triggers";

const channel = (name: string) => ({
  type: "slack_channel" as const,
  origin_id: name,
  origin_name: name,
  origin_url: `https://slack.example/${name}`,
});
const MENTION = { require_mention: true, custom_trigger_word: null };
const entry = (name: string, custom_trigger_word: string | null = null): ChannelEntry => ({
  ...channel(name),
  require_mention: false,
  custom_trigger_word,
});

test("a new channel waits to be mentioned, and one phrase can go without the others", () => {
  const chosen = toggleChannel([], channel("launch"));
  expect(chosen).toEqual([{ ...channel("launch"), ...MENTION }]);
  const phrases = addPhrase([...chosen, entry("support", "help")], channel("support"));
  expect(phrases.at(-1)).toEqual(entry("support", ""));
  // The support entry is at index 1, its new blank phrase at index 2. Dropping index 1 leaves
  // launch and the blank phrase, whose empty string still counts as custom.
  expect(toggleChannel(phrases, channel("support"), 1).map(getChannelReplyMode)).toEqual([
    "mention",
    "custom",
  ]);
  expect(toggleChannel(phrases, channel("support"))).toEqual(chosen);
});

test("a phrase outlasts the choice of mentions, but not that of every message", () => {
  const phrase = [entry("launch", "ship it")];
  expect(getChannelReplyMode(entry("launch", ""))).toBe("custom");
  const mention = setMention(phrase, 0, true);
  expect(mention).toEqual([{ ...phrase[0], require_mention: true }]);
  // The switch to mentions left the phrase in place, so switching back alone would give custom
  // again; it takes the null phrase to reach every message.
  expect(setPhrase(setMention(mention, 0, false), 0, null).map(getChannelReplyMode)).toEqual(["all"]);
  expect(setPhrase(mention, 0, "").map(getChannelReplyMode)).toEqual(["custom"]);
});

// A blank phrase is saved as null, and null beside require_mention false would mean every message.
// A channel with nothing but blank phrases therefore falls back to one mention entry.
test.each([
  ["the only entry", [entry("a", " ")], [{ ...channel("a"), ...MENTION }]],
  ["two of a channel", [entry("a", ""), entry("a", "")], [{ ...channel("a"), ...MENTION }]],
  [
    "one beside a phrase",
    [entry("a", ""), entry("a", " bug "), entry("b", "")],
    [entry("a", "bug"), { ...channel("b"), ...MENTION }],
  ],
  ["every message", [{ ...entry("a"), id: "channel_1" }], [{ ...entry("a"), id: "channel_1" }]],
])("a phrase left blank never makes an automation answer everything: %s", (_, edited, saved) => {
  expect(toChannelWriteList(edited)).toEqual(saved);
});

test("chosen channels that a search leaves out stay in view while their name matches", () => {
  const found: BlueprintChannelOption[] = [{ ...channel("launch"), blueprint: null }];
  const entries = [
    entry("Old launches", "a"),
    entry("Old launches", "b"),
    entry("launch"),
    entry("support"),
    { ...entry("launch-site"), type: "github_repo" as const },
  ];
  const names = (typed: string) =>
    listChannels(found, entries, "slack_channel", typed).map((each) => each.origin_name);
  // The two Old launches share an origin_id and give one row. The chosen launch was found too, so
  // it comes once, from the found list.
  expect(names(" LAUNCH ")).toEqual(["Old launches", "launch"]);
  expect(names("")).toEqual(["Old launches", "support", "launch"]);
});
