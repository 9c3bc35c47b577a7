/*
 * Checks the cards for messages, comments and reactions, from the title and link down to what an
 * edit writes back. A card is built from an action, sometimes changed with changeField as a user
 * would do, and then read or rebuilt into an action. The cases about untouched fields matter most:
 * what a card merely shows by default must not end up in the action.
 */
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import {
  buildTestCard,
  cardFrame,
  cardParts,
  cardTexts,
  changeField,
  fieldFor,
} from "@/client/testing/card-parts";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";

type Action = ActionItem["action"];

const PLACE = "https://place.example";
/**
 * Has its own address, so that the tests can tell a link to the channel from one to the thread.
 */
const channel = { id: "c1", title: "beta", url: `${PLACE}/c1` };
/**
 * Serves as whatever has nothing but an address: a thread, a message, a canvas, a comment or a
 * file.
 */
const thread = { url: `${PLACE}/thread` };
const ACCEPTED = { result: { status: "accepted", url: `${PLACE}/made` } } as const;

const reaction: Action = { type: "slack_reaction", reaction: "tada", channel, message: thread };

// The columns are the title, the link, the last button, the action and what else the item has.
// Where thread and channel both have addresses, the thread's must win. Without any address the
// link is undefined.
test.each<[string, string | undefined, string | undefined, Action, Partial<ActionItem>?]>([
  ["Send Slack message", `${PLACE}/c1`, "Send message", { type: "slack_message", channel }],
  ["Send Slack message", thread.url, "Send reply", { type: "slack_message", channel, thread }],
  ["Ask the team", undefined, "Send message", { type: "slack_message" }, { title: "Ask the team" }],
  ["React with tada in #beta", thread.url, "Reject", reaction],
  ["Remove tada in #beta", thread.url, "Reject", { ...reaction, remove: true }],
  ["Cheer", thread.url, "Reject", reaction, { title: "Cheer" }],
  ["Send Discord message", `${PLACE}/c1`, "Send message", { type: "discord_message", channel }],
  [
    "Reply to thread in Microsoft Teams",
    thread.url,
    "Send reply",
    { type: "microsoft_teams_message", channel, thread },
  ],
  [
    "Send Microsoft Teams message",
    `${PLACE}/c1`,
    "Send message",
    { type: "microsoft_teams_message", channel },
  ],
  // What stands in the canvas goes before what was sent.
  ["Send Telegram message", thread.url, "Undo", { type: "telegram_message", canvas: thread }, ACCEPTED],
  ["Post Figma comment", thread.url, "Post comment", { type: "figma_comment", file: thread }],
  [
    "Reply to Figma comment",
    thread.url,
    "Post reply",
    { type: "figma_comment", parent_comment: thread, file: channel },
  ],
])("a card is called “%s”, leads to %s and ends with “%s”", (name, link, last, action, more) => {
  // Only the last button is compared. For a reaction that is “Reject”, because its footer holds a
  // split button instead of a submit text.
  const { buttons, ...frame } = cardFrame(buildTestCard(action, more));
  expect({ ...frame, last: buttons.at(-1) }).toEqual({ name, link, last });
});

test("links are previewed unless the message says otherwise, and the box says so", () => {
  const card = (more: object) => buildTestCard({ type: "slack_message", ...more });
  // Reads the value from the rebuilt action, not from the box, since the two may differ.
  const unfurlOf = (node: ReturnType<typeof card>) => rebuildActionItemFromFields(node)?.action.unfurl;
  expect(fieldFor(card({}), "unfurl")?.checked).toBe(true);
  // The box is ticked, yet untouched, so the action gets no unfurl: true that nobody asked for.
  expect(unfurlOf(card({}))).toBeUndefined();
  expect(unfurlOf(changeField(card({}), "unfurl", { checked: false }))).toBe(false);
  expect(fieldFor(card({ unfurl: false }), "unfurl")?.checked).toBe(false);
});

test("a channel that is known by its id alone is chosen, and stays as long as nobody chooses another", () => {
  const action = { type: "slack_message", channel_id: "c9", message: "Hi" };
  const card = buildTestCard(action);
  expect(fieldFor(card, "channel.id")?.selectedOption).toMatchObject({ key: "c9" });
  // Strict equality shows that no channel object appears beside channel_id.
  expect(rebuildActionItemFromFields(card)?.action).toEqual(action);

  const slack_team = { id: "t1" };
  // An option as the list would give it: key, label and url become id, title and url of the
  // channel, and its data goes to channel.slack_team by the path that the Slack card sets.
  const selectedOption = { key: "c1", label: "beta", url: channel.url, data: { slack_team } };
  const moved = changeField(card, "channel.id", { selectedOption });
  expect(rebuildActionItemFromFields(moved)?.action.channel).toEqual({ ...channel, slack_team });
});

test("a reaction is taken away when that is chosen, and its card keeps its name until it is built again", () => {
  // The button holds the text “true”, while the action must get the boolean.
  const card = changeField(buildTestCard(reaction), "remove", { currentValue: "true" });
  expect(rebuildActionItemFromFields(card)?.action.remove).toBe(true);
  // The title was written when the card was built, so a changed field doesn't reach it.
  expect(cardFrame(card).name).toBe("React with tada in #beta");
  // The untouched button stands at “false”, but no remove: false is added to the action.
  expect(rebuildActionItemFromFields(buildTestCard(reaction))?.action).toEqual(reaction);
  // The other way round, an action that removes must open with the removal already chosen.
  expect(cardParts(buildTestCard({ ...reaction, remove: true }), "zr_split_button")[0]?.attrs).toMatchObject({
    currentValue: "true",
  });
});

test("a message says to whom it goes also where nobody knows the chat's name", () => {
  // The action has no target_title, so the general words must fill the gap.
  expect(cardTexts(buildTestCard({ type: "telegram_message" }))).toContain("To: Telegram chat");
});
