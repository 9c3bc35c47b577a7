/*
 * Covers the plain functions behind the trigger dialog without rendering anything: merging
 * channels and events into systems, building the dialog state for an existing trigger, and setting
 * or clearing filters.
 */
import { expect, test } from "vitest";
import type { BlueprintChannelType, EventTriggerSystem } from "@/api/types";
import { areRequiredFiltersSet, withFilter } from "@/client/things/automation/triggers/events/event-filters";
import { editingChannels, editingTrigger } from "./dialog-state";
import { buildTriggerSystems } from "./trigger-systems";

// Slack appears in both inputs and must come out once. Its events are not connected but its
// channel is, which makes the merged system connected.
test("a system with both channels and events is offered once, and connected by either", () => {
  const channelTypes: BlueprintChannelType[] = [
    { type: "discord_channel", name: "Discord", connected: false },
    { type: "slack_channel", name: "Slack", connected: true },
  ];
  // The empty `event_types` is overridden for Intercom but kept for Slack, hence
  // `hasEventTriggers: false` for Slack below.
  const system = { connected: false, event_types: [], icon_url: "/logo.svg" };
  const eventSystems: EventTriggerSystem[] = [
    {
      ...system,
      key: "intercom",
      label: "Intercom",
      event_types: [{ type: "a.b", label: "B", filters: [] }],
    },
    { ...system, key: "slack", label: "Slack events" },
  ];
  // Order matters to `toEqual`: event systems keep their order and Discord, known only as a
  // channel, follows. "Slack" from the channel replaces "Slack events".
  expect(buildTriggerSystems(channelTypes, eventSystems)).toEqual([
    {
      key: "intercom",
      label: "Intercom",
      channelType: null,
      iconUrl: "/logo.svg",
      hasEventTriggers: true,
      connected: false,
    },
    {
      key: "slack",
      label: "Slack",
      channelType: "slack_channel",
      iconUrl: "/logo.svg",
      hasEventTriggers: false,
      connected: true,
    },
    {
      key: "discord",
      label: "Discord",
      channelType: "discord_channel",
      iconUrl: null,
      hasEventTriggers: false,
      connected: false,
    },
  ]);
});

test("rows open the editor of what they show", () => {
  // A channel has no trigger id of its own here, so the fixed word "channel" marks the state as
  // editing.
  expect(editingChannels("microsoft_teams_channel")).toMatchObject({
    systemKey: "microsoft_teams",
    editingTriggerId: "channel",
    canGoBack: false,
  });
  // The trigger names no system, which gives the key "unknown", yet its event type is still
  // carried into the editor.
  expect(editingTrigger({ id: "trigger_1", type: "event", event_type: "a.b" })).toMatchObject({
    systemKey: "unknown",
    triggerKind: { type: "event", eventType: "a.b" },
    editingTriggerId: "trigger_1",
  });
});

test("a filter without a value is none", () => {
  const team = { id: "team_1", label: "Design" };
  const filters = withFilter({}, "team", team);
  expect(filters).toEqual({ team });
  const required = [{ key: "team", label: "Team", multiple: false, required: true }];
  expect(areRequiredFiltersSet(required, filters)).toBe(true);
  // Four shapes of an empty value: none, an empty list, an empty text and an option with an empty
  // id. Each removes the key, so a required filter counts as unset again.
  for (const empty of [undefined, [], "", { id: "" }]) {
    const cleared = withFilter(filters, "team", empty);
    expect(cleared).toEqual({});
    expect(areRequiredFiltersSet(required, cleared)).toBe(false);
  }
});
