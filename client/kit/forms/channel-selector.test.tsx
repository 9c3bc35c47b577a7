/*
 * Drives the channel picker in a browser against fake searches, then checks the one-line summary
 * and the icon of an unknown type. The picker keeps no selection of its own, so `Channels` plays
 * the parent: it holds the chosen channels and feeds them back, which makes chips appear and
 * options leave the list. Tests swap `fetchOptions` to decide what a search answers and when.
 */
import { useState } from "react";
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { ExternalChannel } from "@/api/types";
import { ChannelSelector, type ChannelSelectorProps } from "./channel-selector";
import { ChannelTypeIcon } from "./channel-type-icon";
import { isSameChannel, summarizeChannels } from "./channel-types";

type Search = ChannelSelectorProps["fetchOptions"];
type Options = Awaited<ReturnType<Search>>;

const option = (id: string, name = id) => ({ origin_id: id, origin_name: name, origin_url: "" });

/**
 * `props` are spread after the default search but before the selection and its handlers, so a test
 * can replace the search while the state here stays in charge.
 */
function Channels({
  onAdd,
  ...props
}: Partial<ChannelSelectorProps> & { onAdd?: (c: ExternalChannel) => void }) {
  const [channels, setChannels] = useState<ExternalChannel[]>([]);
  return (
    <ChannelSelector
      fetchOptions={async () => [option("1", "general"), option("2", "random")]}
      {...props}
      selectedChannels={channels}
      onAddChannel={(channel) => {
        onAdd?.(channel);
        setChannels([...channels, channel]);
      }}
      onRemoveChannel={(channel) => setChannels(channels.filter((other) => !isSameChannel(other, channel)))}
    />
  );
}

const search = page.getByRole("combobox");
/**
 * Reads the list anew at each call, so `expect.poll` can repeat it until the list has changed.
 */
const names = () =>
  page
    .getByRole("option")
    .elements()
    .map((element) => element.textContent);

test("a chosen channel becomes a chip and leaves the list until it is removed", async () => {
  await render(<Channels />);
  await userEvent.click(page.getByRole("option", { name: "#general" }));
  await expect.poll(names).toEqual(["#random"]);
  await userEvent.click(page.getByRole("button", { name: "Remove #general" }));
  await expect.poll(names).toEqual(["#general", "#random"]);
});

test("Enter chooses the first channel that a search has found", async () => {
  const all = ["general", "random", "beta", "launch"].map((name) => option(name));
  const fetchOptions: Search = async (_, query = "") =>
    all.filter(({ origin_id }) => origin_id.includes(query));
  const onAdd = vi.fn();
  await render(<Channels fetchOptions={fetchOptions} onAdd={onAdd} />);
  // The full list has to be there first; otherwise the single entry below would not prove that
  // typing narrowed it.
  await expect.poll(names).toHaveLength(all.length);
  await userEvent.type(search, "launch");
  await expect.poll(names).toEqual(["#launch"]);
  await userEvent.keyboard("{Enter}");
  expect(onAdd).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ origin_id: "launch" }));
});

test("one word costs one search, and spaces cost none of the waiting", async () => {
  const fetchOptions = vi.fn<Search>(async () => []);
  await render(<Channels fetchOptions={fetchOptions} />);
  // Lets the opening search finish on real timers before they are replaced.
  await expect.element(page.getByText("No channels found").first()).toBeVisible();
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  // The faked clock stands still while this is typed. The leading space trims to the empty query
  // already searched, and "g" and "ge" are overtaken within the wait, so after 300 ms only "gen"
  // goes out.
  await userEvent.type(search, " gen");
  vi.advanceTimersByTime(300);
  expect(fetchOptions.mock.calls).toEqual([
    ["slack_channel", undefined],
    ["slack_channel", "gen"],
  ]);
});

test("an answer to an older search changes nothing", async () => {
  // Keeps the resolver of each search under its query, so the test can answer them in the wrong
  // order.
  const answers = new Map<string, (options: Options) => void>();
  const fetchOptions: Search = (_, query = "") => new Promise((resolve) => answers.set(query, resolve));
  await render(<Channels fetchOptions={fetchOptions} />);
  await userEvent.fill(search, "old");
  // Waiting until each search has gone out makes sure that two are really open at once.
  await expect.poll(() => answers.has("old")).toBe(true);
  await userEvent.fill(search, "new");
  await expect.poll(() => answers.has("new")).toBe(true);
  answers.get("new")?.([option("new")]);
  await expect.poll(names).toEqual(["#new"]);
  answers.get("old")?.([option("old")]);
  // Gives the late answer a turn to do harm. The list is then read once, without polling.
  await Promise.resolve();
  expect(names()).toEqual(["#new"]);
});

test("a channel picked while another type loads is added under its own type", async () => {
  const onAdd = vi.fn();
  // Other types never answer, so the picker stays loading with the Slack channels still on show.
  const fetchOptions: Search = (type) =>
    type === "slack_channel" ? Promise.resolve([option("1", "general")]) : new Promise(() => {});
  await render(<Channels fetchOptions={fetchOptions} onAdd={onAdd} />);
  await expect.poll(names).toEqual(["#general"]);
  await userEvent.click(page.getByRole("radio", { name: "GitHub repo" }));
  await expect.element(search).toHaveAttribute("placeholder", "Search repos...");
  await userEvent.click(page.getByRole("option", { name: "#general" }));
  // The type must come from the channel itself, as the switch already stands at GitHub.
  expect(onAdd).toHaveBeenCalledWith({ type: "slack_channel", ...option("1", "general") });
});

test("a failed search finds nothing, and a single allowed type needs no switch", async () => {
  await render(
    <Channels
      allowedChannelTypes={["linear_team"]}
      fetchOptions={() => Promise.reject(new Error("offline"))}
    />,
  );
  await expect.element(page.getByText("No teams found").first()).toBeVisible();
  expect(page.getByRole("radio").elements()).toHaveLength(0);
});

const channel = (name: string, type: ExternalChannel["type"] = "slack_channel") => ({
  type,
  ...option(name),
});

test.each([
  [[], "Select channels..."],
  [[channel("general")], "#general"],
  [[channel("general"), channel("northwind/website", "github_repo")], "#general, northwind/website"],
  [[channel("a"), channel("b"), channel("c")], "#a +2"],
])("%j reads %j", (channels, expected) => {
  expect(summarizeChannels(channels)).toBe(expected);
});

const logged = vi.spyOn(console, "error");
// Has to be set before each test, because the `mockReset` after it drops this silent
// implementation along with the recorded calls.
beforeEach(() => void logged.mockImplementation(() => {}));
afterEach(() => void logged.mockReset());

test("a type that this version doesn't know is shown without a logo and noted", async () => {
  const screen = await render(<ChannelTypeIcon channelType="fax" />);
  expect(screen.container.querySelector("img")).toBeNull();
  expect(logged).toHaveBeenCalledWith("Invalid channel type:", "fax");
});
