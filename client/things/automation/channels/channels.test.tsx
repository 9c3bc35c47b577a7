/*
 * Runs the channel editor and the agent's channel picker in a browser, against a fake service that
 * answers channel searches. Editor tests start from saved channels, act through roles and labels,
 * and check what reaches onSaveChannels. Picker tests keep the picked channels in a small stateful
 * component instead. The fake service is made anew before each test, so a test can replace its
 * answer without touching the next one.
 */
import { useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { BlueprintChannel, ExternalChannel } from "@/api/types";
import { isSameChannel } from "@/client/kit/forms/channel-types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { ChannelTriggerEditor } from "@/client/things/automation/channels/editor/channel-trigger-editor";
import { AgentChannelChips } from "./agent-channel-chips";
import { AgentChannelSelector } from "./agent-channel-selector";

const CHANNELS = "GET /blueprint_channels";
/**
 * The feature under which the editor offers phrases; openEditor turns it on unless a test passes
 * other features.
 */
const PHRASES = { slack_custom_trigger_words: true };

const channel = (name: string, type: ExternalChannel["type"] = "slack_channel") => ({
  type,
  origin_id: name,
  origin_name: name,
  origin_url: `https://tools.example/${name}`,
});
const MENTION = { require_mention: true, custom_trigger_word: null };

let service: ReturnType<typeof fakeService>;

beforeEach(() => {
  // The support channel belongs to blueprint_2 while the editor is opened for blueprint_1. That
  // difference makes its row name the other automation.
  const all = [
    { ...channel("launch"), blueprint: null },
    { ...channel("support"), blueprint: { id: "blueprint_2", name: "Answers" } },
    { ...channel("northwind/site", "github_repo"), blueprint: null },
  ];
  service = fakeService({
    [CHANNELS]: ({ url }: Request) => {
      const query = new URL(url).searchParams;
      // Matches any part of the name, with upper and lower case kept apart. A missing query counts
      // as empty and lets through every channel of the type.
      const isMeant = ({ type, origin_name }: ExternalChannel) =>
        type === query.get("channel_type") && origin_name.includes(query.get("query") ?? "");
      return Response.json({ data: all.filter(isMeant) });
    },
  });
});

/**
 * Opens the editor for blueprint_1 with the given saved channels. Calling refresh draws it again
 * with another array, which the editor takes for a change made elsewhere, as it compares saved
 * lists by identity.
 */
async function openEditor(channels: BlueprintChannel[] = [], features: Record<string, boolean> = PHRASES) {
  // Resolves at once, so a save goes on to close the editor; a test that needs a failure makes a
  // call reject.
  const onSaveChannels = vi.fn(async () => {});
  const onClose = vi.fn();
  const editor = (channels: BlueprintChannel[]) => (
    <ChannelTriggerEditor
      channelType="slack_channel"
      blueprint={{ id: "blueprint_1", channels, triggers: [] }}
      isPending={false}
      {...{ onClose, onSaveChannels }}
    />
  );
  const { rerender } = await openView(editor(channels), { features });
  return { onSaveChannels, onClose, refresh: (channels: BlueprintChannel[]) => rerender(editor(channels)) };
}

const box = (name: string) => page.getByRole("checkbox", { name });
const save = () => userEvent.click(page.getByRole("button", { name: "Save" }));

async function answerTo(name: string, mode: string) {
  // Where several boxes carry that name, the last one is meant.
  await userEvent.click(page.getByRole("combobox", { name: `What Korvel answers in #${name}` }).last());
  await userEvent.click(page.getByRole("option", { name: mode }));
}

test("a click anywhere on a channel chooses it once, and every other channel is saved as it was", async () => {
  const repo = { id: "channel_1", ...channel("northwind/site", "github_repo"), ...MENTION };
  const { onSaveChannels, onClose } = await openEditor([repo]);
  await expect.element(page.getByText('Used in "Answers" automation')).toBeVisible();
  // This click lands on the row, the next one on the checkbox, whose wrapper stops the event. If
  // it reached the row as well, support would be toggled twice and end up not chosen.
  await userEvent.click(page.getByText("#launch"));
  await userEvent.click(box("#support"));
  await expect.element(box("#launch")).toBeChecked();
  await save();
  // The repo is never listed in an editor for Slack, yet it is written back with its id, since a
  // save carries channels of all types. New ones have no id and follow in the order they were
  // chosen.
  expect(onSaveChannels).toHaveBeenCalledExactlyOnceWith([
    repo,
    { ...channel("launch"), ...MENTION },
    { ...channel("support"), ...MENTION },
  ]);
  expect(onClose).toHaveBeenCalledOnce();
});

test("a channel answers to several phrases, and each can go by itself", async () => {
  const { onSaveChannels } = await openEditor([{ id: "channel_1", ...channel("launch"), ...MENTION }]);
  const phrases = page.getByRole("textbox", { name: "Trigger phrase in #launch" });
  const add = page.getByRole("button", { name: "Add phrase" });
  await answerTo("launch", "Trigger phrase");
  // The button stays away while the last phrase is blank, so blank rows can't pile up.
  expect(add.query()).toBeNull();
  await expect.element(phrases).toHaveFocus();
  await userEvent.fill(phrases, "ship it");
  await userEvent.click(add);
  expect(add.query()).toBeNull();
  await expect.element(phrases.last()).toHaveFocus();
  await userEvent.fill(phrases.last(), "go live");
  await userEvent.click(add);
  // There are three rows by now: "ship it", "go live" and a blank one. The first row of a channel
  // has no such button, so the first button found belongs to "go live", and the other two rows
  // remain.
  await userEvent.click(page.getByRole("button", { name: "Remove trigger phrase" }).first());
  await expect.poll(() => phrases.elements().length).toBe(2);
  await save();
  // The last one was left blank.
  expect(onSaveChannels).toHaveBeenCalledExactlyOnceWith([
    { id: "channel_1", ...channel("launch"), require_mention: false, custom_trigger_word: "ship it" },
  ]);
});

test("without the feature a phrase stays readable, and can be given up only", async () => {
  const phrase = { require_mention: false, custom_trigger_word: "ship it" };
  await openEditor([{ id: "channel_1", ...channel("launch"), ...phrase }], {});
  await expect.element(page.getByRole("textbox", { name: "Trigger phrase in #launch" })).toBeDisabled();
  await answerTo("launch", "Every message");
  await userEvent.click(page.getByRole("combobox", { name: "What Korvel answers in #launch" }));
  // Seeing one option first proves that the list is open; without that, the absence of the other
  // option below would prove nothing.
  await expect.element(page.getByRole("option", { name: "When mentioned" })).toBeVisible();
  expect(page.getByRole("option", { name: "Trigger phrase" }).query()).toBeNull();
});

test("a failed save keeps the choices; what others saved meanwhile takes their place", async () => {
  const { onSaveChannels, onClose, refresh } = await openEditor();
  // Only the next call fails. The editor then has to report it, stay open and leave the box
  // checked.
  onSaveChannels.mockRejectedValueOnce(new Error());
  await userEvent.click(box("#launch"));
  await save();
  await expect.element(page.getByText("Failed to update channels")).toBeVisible();
  await expect.element(box("#launch")).toBeChecked();
  expect(onClose).not.toHaveBeenCalled();
  // A new saved array replaces the edited list as a whole: the unsaved choice of launch goes, and
  // support comes in.
  await refresh([{ id: "channel_1", ...channel("support"), ...MENTION }]);
  await expect.element(box("#launch")).not.toBeChecked();
  await expect.element(box("#support")).toBeChecked();
});

test("a search that finds nothing, or fails, still shows chosen channels of that name", async () => {
  await openEditor([{ id: "channel_1", ...channel("old-launch"), ...MENTION }]);
  // Waits for the first answer, so that the failure set up next hits the later searches and not
  // this one.
  await expect.element(box("#support")).toBeVisible();
  // From here on every request fails, so a row can stay only because its entry is chosen and its
  // name matches: "old-launch" contains "old" but not "nowhere".
  service.answers[CHANNELS] = () => refuse(500);
  const search = page.getByRole("textbox", { name: "Search Slack channel" });
  await userEvent.fill(search, "old");
  await expect.poll(() => box("#support").query()).toBeNull();
  await expect.element(box("#old-launch")).toBeChecked();
  await userEvent.fill(search, "nowhere");
  await expect.element(page.getByText("No channels match your search")).toBeVisible();
});

/**
 * Holds the one list that selector and chips both get, so a pick in the first shows up in the
 * second. Without types the allowedChannelTypes prop is left out altogether, not passed as
 * undefined.
 */
function PickedChannels({ types }: { readonly types?: ExternalChannel["type"][] }) {
  const [channels, setChannels] = useState<ExternalChannel[]>([]);
  return (
    <>
      <AgentChannelSelector
        selectedChannels={channels}
        onAddChannel={(added) => setChannels([...channels, added])}
        {...(types && { allowedChannelTypes: types })}
      />
      <AgentChannelChips
        channels={channels}
        onRemoveChannel={(removed) => setChannels(channels.filter((each) => !isSameChannel(each, removed)))}
      />
    </>
  );
}

test("channels are picked in a row; each leaves the list and becomes a link", async () => {
  await openView(<PickedChannels />);
  await userEvent.click(page.getByRole("button", { name: "Add trigger" }));
  await userEvent.click(page.getByRole("option", { name: "#launch" }));
  // The picker stays open after a pick, so the second option is clicked without opening it again.
  await userEvent.click(page.getByRole("option", { name: "#support" }));
  await userEvent.fill(page.getByRole("combobox"), "nowhere");
  await expect.element(page.getByRole("status")).toHaveTextContent(/^No channels found .*first add Korvel/);
  await userEvent.click(page.getByRole("radio", { name: "GitHub repo" }));
  // The fake service would not return this repo for "nowhere", so the text typed for Slack must
  // not carry over to the other type.
  await userEvent.click(page.getByRole("option", { name: "northwind/site" }));
  await userEvent.keyboard("{Escape}");

  await expect
    .element(page.getByRole("link", { name: "#support" }))
    .toHaveAttribute("href", "https://tools.example/support");
  // Of three picked channels the third is behind this button. Once it is removed, two links are
  // left and nothing remains to unfold.
  await userEvent.click(page.getByRole("button", { name: "1 more" }));
  await userEvent.click(page.getByRole("button", { name: "Remove northwind/site" }));
  await expect.poll(() => page.getByRole("button", { name: "1 more" }).query()).toBeNull();
  expect(page.getByRole("link").elements()).toHaveLength(2);
});

test("a form for one type offers that type alone", async () => {
  await openView(<PickedChannels types={["github_repo"]} />);
  await userEvent.click(page.getByRole("button", { name: "Add trigger" }));
  await userEvent.fill(page.getByPlaceholder("Search repos..."), "nowhere");
  // The pattern is anchored at both ends: no hint about adding Korvel may follow for repos, as it
  // does for Slack channels.
  await expect.element(page.getByRole("status")).toHaveTextContent(/^No repos found$/);
  expect(page.getByRole("radio").query()).toBeNull();
});

test("an address that leads to no page is shown without a link", async () => {
  // A script address would run code on a click, and an empty one would lead back to the current
  // page. Both names have to appear as plain text.
  await openView(
    <AgentChannelChips
      channels={[
        { ...channel("launch"), origin_url: "javascript:alert(1)" },
        { ...channel("support"), origin_url: "" },
      ]}
    />,
  );
  await expect.element(page.getByText("#launch")).toBeVisible();
  expect(page.getByRole("link").query()).toBeNull();
});
