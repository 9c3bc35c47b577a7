/*
 * Checks how switches and installations together decide whether a channel is offered, connected or
 * in need of reconnecting. The first test runs a table through `resolveOrgChannels` and compares
 * availability by position; the second builds installations by hand and reads the status and the
 * notice of single channels.
 */
import { expect, test } from "vitest";
import type { OrgConnection } from "@/api/types";
import { getChannelReconnectNotice, resolveOrgChannels } from "./org-channel-status";
import { ORG_CHANNELS } from "./org-channels";

const zoom: OrgConnection = { id: "zoom", name: "Zoom", data: { type: "zoom" } };
/**
 * Its id and name differ from the channel key, so a match has to come from `data.type`.
 */
const github: OrgConnection = { id: "acme", name: "acme", data: { type: "github_installation" } };

const available = (...[features, connections]: Parameters<typeof resolveOrgChannels>) =>
  resolveOrgChannels(features, connections).map(({ available }) => available);

// Each expected array follows the order of `ORG_CHANNELS`. Zoom, in sixth place, takes every
// value: with no switch and no connection it is false, with a connection true, and with
// connections not yet loaded null. In the last row its switch is on, which settles it as true
// although the connections are null.
test.each([
  ["without switches and connections", {}, [], [true, false, true, true, true, false, false]],
  ["until the switches are known", null, [], [true, null, true, true, true, null, null]],
  ["until the connections are known", {}, null, [true, false, true, true, true, null, false]],
  ["with Zoom connected before", {}, [zoom], [true, false, true, true, true, true, false]],
  [
    "with everything switched on",
    { connect_discord: true, connect_zoom: true, connect_ingress_email: true },
    null,
    [true, true, true, true, true, true, true],
  ],
])("channels are offered %s", (_, features, connections, expected) => {
  // Pins the order first, because the expected arrays are read by position.
  expect(ORG_CHANNELS.map(({ key }) => key)).toEqual([
    "slack",
    "discord",
    "microsoft_teams",
    "linear",
    "github",
    "zoom",
    "ingress_email",
  ]);
  expect(available(features, connections)).toEqual(expected);
});

test("a channel is known by the type of its installations, and broken when one of them is", () => {
  const slack = (id: string, broken: Partial<OrgConnection> = {}): OrgConnection => ({
    id,
    name: id,
    data: { type: "slack" },
    ...broken,
  });
  const status = (key: string, connections: OrgConnection[]) => {
    const found = resolveOrgChannels({}, connections).find(({ channel }) => channel.key === key);
    if (!found) throw new Error(`There is no channel ${key}`);
    return found;
  };
  expect(status("github", [github])).toMatchObject({ connected: true, needsReconnect: false });
  expect(status("github", [slack("one")])).toMatchObject({ connected: false });

  // Only the second installation is broken, which is enough to mark the whole channel.
  const told = status("slack", [
    slack("one"),
    slack("two", { should_reauthorize: true, reauthorize_description: "The **app** was removed." }),
  ]);
  expect(told).toMatchObject({ connected: true, needsReconnect: true });
  // The notice loses the Markdown stars and the final full stop. Without a description, the fixed
  // sentence checked below takes its place.
  expect(getChannelReconnectNotice(told, true)).toBe("The app was removed");
  expect(getChannelReconnectNotice(told, false)).toBeNull();
  expect(getChannelReconnectNotice(status("slack", [slack("one", { should_reauthorize: true })]), true)).toBe(
    "Reconnect this channel to continue using it.",
  );
});
