/*
 * Checks the texts of the restriction rows as plain functions, without a browser: nouns,
 * summaries, level labels and warnings. Small builders fill in schemas and resources, so that a
 * test states only what it is about. A warning depends on the system's access, its schema, the
 * other overrides and the user's own policy at once, and `warningsOf` puts these together for both
 * the system and its resources.
 */
import { expect, test } from "vitest";
import type {
  AccessLevel,
  AccessLevelKey,
  EffectiveRestrictionPolicy,
  RestrictionResourceType,
  RestrictionSystemSchema,
} from "@/api/types";
import type { ResourceOverride, SystemOverride } from "@/client/things/restriction/policy/restriction-policy";
import { pluralizeNoun, resourceNoun, resourceOverrideSummary } from "./resource-nouns";
import { systemLevels } from "./row-levels";
import { resourceOverrideWarning, systemOverrideWarning } from "./row-warnings";
import { summarizeSystemsToFit } from "./summarize-systems";

/**
 * The type is the lowercased label, so "Channel" gives "channel", which is the `resource_type` of
 * the overrides below. `more` comes last and can replace any of these values.
 */
const type = (label: string, more: Partial<RestrictionResourceType> = {}): RestrictionResourceType => ({
  type: label.toLowerCase(),
  label,
  input_type: "string",
  ...more,
});
const level = (key: AccessLevelKey, label: string) => ({ key, label, grants_write_actions: false });
/**
 * With just these two levels, a warning's way out can only name "No access" or "Read only".
 */
const system = (more: Partial<RestrictionSystemSchema> = {}): RestrictionSystemSchema => ({
  key: "slack",
  label: "Slack",
  connected: true,
  required: false,
  access_levels: [level("no_access", "No access"), level("read_only", "Read only")],
  resource_types: [type("Channel")],
  action_types: [],
  ...more,
});

// The nouns lose "GitHub" and shorten "repository". The plurals cover a "y" after a consonant and
// after a vowel, endings that take "es", and a word that is plural already.
test.each([
  ["Channel", "channel", "channels"],
  ["GitHub repository", "repo", "repos"],
  ["GitHub team", "team", "teams"],
  ["Policy", "policy", "policies"],
  ["Address", "address", "addresses"],
  ["Key", "key", "keys"],
  ["Inbox", "inbox", "inboxes"],
  ["Settings", "settings", "settings"],
])("a %s is a %s among %s", (label, noun, nouns) => {
  expect(resourceNoun({ resource_types: [type(label)] })).toBe(noun);
  expect(pluralizeNoun(noun)).toBe(nouns);
});

test("a system says for how much of it its access holds", () => {
  expect(resourceOverrideSummary(system(), 0)).toBe("Applies to all channels");
  expect(resourceOverrideSummary(system(), 1)).toBe("1 channel override");
  expect(resourceOverrideSummary(system(), 2)).toBe("2 channel overrides");
  // Two types share no noun, so the summary speaks of resources.
  expect(resourceOverrideSummary({ resource_types: [type("Team"), type("Issue")] }, 0)).toBe(
    "Applies to all resources",
  );
});

test("as many systems are named as fit, and the others are counted", () => {
  const summary = (...labels: string[]) => summarizeSystemsToFit(labels.map((label) => ({ label })));
  expect(summary()).toBe("All apps configured");
  expect(summary("Slack", "GitHub")).toBe("Slack, GitHub");
  // Of five systems three fit, which leaves two to be counted.
  expect(summary("Slack", "GitHub", "Linear", "Notion", "Google Calendar")).toBe(
    "Slack, GitHub, Linear and 2 more",
  );
  // The first name is too long by itself, and naming stops there: "Slack" would fit but is counted
  // too, so no name comes before the number.
  expect(summary("The warehouse of the northern branch", "Slack")).toBe("2 more");
});

test("the network's default says what the organisation allows", () => {
  // The mode is added only for this system key together with the level `org_default`, and only
  // when the organization is known.
  const network = system({ key: "network", access_levels: [level("org_default", "Organization default")] });
  const organization = { id: "org", name: "Northwind", network_mode: "manual" } as const;
  expect(systemLevels(network, organization)[0]?.label).toBe("Organization default · No domains");
  expect(systemLevels(network, undefined)[0]?.label).toBe("Organization default");
});

/**
 * The label is null, so the warnings have to call the resource by its id.
 */
const resource = (
  resource_id: string,
  access: AccessLevel,
  kind: string | null = null,
): ResourceOverride => ({
  resource_type: "channel",
  resource_id,
  resource_label: null,
  resource_icon: null,
  resource_image_url: null,
  resource_url: null,
  resource_kind: kind,
  access,
});

/**
 * Gives just the label for the system but whole warnings for the resources, in the order of the
 * overrides. The `false` says that the schema is no fallback.
 */
function warningsOf(
  access: AccessLevel,
  resource_overrides: ResourceOverride[],
  schema = system(),
  userPolicy?: EffectiveRestrictionPolicy,
) {
  const restriction: SystemOverride = {
    systemKey: schema.key,
    systemLabel: schema.label,
    systemIconUrl: null,
    access,
    resource_overrides,
  };
  const surroundings = { schema, restriction, userPolicy, organization: undefined };
  return {
    ofSystem: systemOverrideWarning(surroundings)?.label,
    ofResources: resource_overrides.map((each) => resourceOverrideWarning(surroundings, each, false)),
  };
}

test("a resource that has what it would have anyway is marked, with a way out", () => {
  const [redundant, stricter] = warningsOf("read_only", [
    resource("launch", "read_only"),
    resource("beta", "no_access"),
  ]).ofResources;
  // `launch` has the same access as its system and so changes nothing. The way out is the other
  // level: "No access" when both are at `read_only`, and "Read only" when both are at `no_access`,
  // as checked further down.
  expect(redundant).toMatchObject({
    label: "Doesn't restrict",
    tooltipContent:
      "Slack is set to Read only, so other channels are still allowed. To allow only the channels listed here, set Slack to No access.",
  });
  // `beta` is stricter than the system, so it has an effect and no warning.
  expect(stricter).toBeUndefined();
  expect(warningsOf("no_access", [resource("launch", "no_access")]).ofResources[0]?.tooltipContent).toBe(
    "Slack is set to No access, so other channels are already blocked. To restrict only the channels listed here, set Slack to Read only.",
  );
  // The same access on both sides isn't enough for a warning: with `trusted_sources` none is
  // expected.
  expect(warningsOf("trusted_sources", [resource("a", "trusted_sources")]).ofResources).toEqual([undefined]);
});

test("a covering resource decides before the system", () => {
  // `all` covers resources of the kind "public", and `launch` is one. It is therefore compared
  // with the `no_access` of `all` and found redundant, while against the system's `read_only` it
  // would count as stricter and go unmarked.
  const covering = type("Channel", {
    covering_resources: [{ id: "all", kinds: ["public"], specificity: 1 }],
  });
  const [, launch] = warningsOf(
    "read_only",
    [resource("all", "no_access"), resource("launch", "no_access", "public")],
    system({ resource_types: [covering] }),
  ).ofResources;
  expect(launch?.tooltipContent).toBe(
    "all is already set to No access, so this override has no extra effect. To allow this channel, set it to Read only.",
  );
});

test("what the invoker may not do stays blocked", () => {
  // The user's own policy has `no_access` as its default and no exceptions, so neither the
  // system's `read_only` nor the resource's `full_access` can open anything, and both are marked.
  const denied: EffectiveRestrictionPolicy = { default_access: { value: "no_access" } };
  const { ofSystem, ofResources } = warningsOf(
    "read_only",
    [resource("launch", "full_access")],
    system(),
    denied,
  );
  expect([ofSystem, ofResources[0]?.label]).toEqual(["Blocked", "Blocked"]);
});
