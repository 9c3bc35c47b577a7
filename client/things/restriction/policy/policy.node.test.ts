/*
 * Checks the policy helpers as plain functions, without rendering anything. The cases cover
 * reading and writing a policy, comparing two of them, effective and inherited access, the choice
 * and naming of levels, edits, and the order of systems. Several cases share the fixtures
 * `channel`, `stored`, `channelType` and `slack`, so a change to one of these reaches more than
 * one test.
 */
import { expect, test } from "vitest";
import type {
  AccessLevel,
  EffectiveRestrictionPolicy,
  LabelledRestrictionPolicy,
  NetworkMode,
  RestrictionResourceType,
  RestrictionSystemSchema,
} from "@/api/types";
import {
  actionCountLabel,
  followsDefaultAccess,
  isNetworkDenied,
  isRedundantLevel,
  pickDefaultAccessLevel,
} from "./access-levels";
import { withoutResource, withResource, withSystem } from "./edit-policy";
import { getEffectiveResourceAccess, getEffectiveSystemAccess } from "./effective-access";
import { networkModeLabels } from "./network-mode";
import { getOverrideNoEffectWarning } from "./override-warning";
import { getCoveringResourceAccess, isReadOnlyResource, kindOfNewResource } from "./resource-kinds";
import {
  policiesEqual,
  policyFromLabelledWire,
  type ResourceOverride,
  type RestrictionPolicy,
  readRestrictionPolicy,
  serializeRestrictionPolicy,
} from "./restriction-policy";
import { schemaSystemFromPolicy, sortRestrictionSystems } from "./restriction-systems";

/**
 * Open unless an access is given. The label is the id with a "#" before it, which is what the
 * expected parent labels further down are made of.
 */
const channel = (id: string, access: AccessLevel = "full_access"): ResourceOverride => ({
  resource_type: "channel",
  resource_id: id,
  resource_label: `#${id}`,
  resource_icon: null,
  resource_image_url: null,
  resource_url: null,
  resource_kind: null,
  access,
});

/**
 * Mixes both kinds of access: the system has a list of actions, its channel a level.
 */
const stored: LabelledRestrictionPolicy = {
  default_access: { key: "read_only", label: "Read only" },
  system_overrides: [
    {
      key: "slack",
      label: "Slack",
      access: [{ type: "post", label: "Post messages" }],
      resource_overrides: [{ ...channel("general"), access: { key: "no_access", label: "No access" } }],
    },
  ],
};

test("a stored policy is sent back as it was read", () => {
  // Labels are for display and aren't sent back: a level shrinks to its key and an action to its
  // type, while the null fields of the resource are kept.
  expect(serializeRestrictionPolicy(policyFromLabelledWire(stored))).toEqual({
    version: 1,
    default_access: "read_only",
    system_overrides: [
      {
        system: "slack",
        access: ["post"],
        resource_overrides: [
          {
            resource_type: "channel",
            resource_id: "general",
            resource_icon: null,
            resource_image_url: null,
            resource_url: null,
            resource_kind: null,
            access: "no_access",
          },
        ],
      },
    ],
  });
});

test("policies are read in either stored form; without one everything is open", () => {
  const open = { defaultAccess: "full_access", systemOverrides: [] };
  expect(readRestrictionPolicy(null)).toEqual(open);
  // A policy without `default_access` is read like no policy at all.
  expect(readRestrictionPolicy({ system_overrides: [] })).toEqual(open);
  const byValue = readRestrictionPolicy({
    default_access: { value: "read_only" },
    system_overrides: [
      {
        key: "slack",
        label: "Slack",
        access: { value: [{ type: "post", label: "Post messages" }] },
        resource_overrides: [{ ...channel("general"), access: { value: "no_access" } }],
      },
    ],
  });
  // Wrapping each access in `value` must make no difference to the result.
  expect(byValue).toEqual(policyFromLabelledWire(stored));
});

test("policies are equal when they allow the same, in the same order", () => {
  const policy = (...overrides: [key: string, access: AccessLevel][]): RestrictionPolicy => ({
    defaultAccess: "full_access",
    systemOverrides: overrides.map(([systemKey, access]) => ({
      ...{ systemKey, access, systemLabel: String(access), systemIconUrl: null, resource_overrides: [] },
    })),
  });
  // The order of actions within a list doesn't matter. The labels here are "x,y" and "y,x", so
  // this also shows that a differing label doesn't make policies unequal.
  expect(policiesEqual(policy(["a", ["x", "y"]]), policy(["a", ["y", "x"]]))).toBe(true);
  const [a, b] = [
    ["a", "read_only"],
    ["b", "read_only"],
  ] as const;
  // The order of systems does matter, even though both policies allow the same.
  expect(policiesEqual(policy([...a], [...b]), policy([...b], [...a]))).toBe(false);
});

test("the effective access of a resource stands only where there is a single answer", () => {
  // A list of actions is turned into an empty one whatever it holds, so in this test a list stands
  // for nothing allowed.
  const policy = (...resources: [id: string, access: AccessLevel][]): EffectiveRestrictionPolicy => ({
    default_access: { value: "full_access" },
    system_overrides: [
      {
        key: "slack",
        label: "Slack",
        access: { value: "read_only" },
        resource_overrides: resources.map(([id, access]) => ({
          ...channel(id),
          access: { value: Array.isArray(access) ? [] : access },
        })),
      },
    ],
  });
  const accessOf = (id: string, ...resources: [string, AccessLevel][]) =>
    getEffectiveResourceAccess(policy(...resources), "slack", "channel", id);
  expect(accessOf("general", ["general", "no_access"])).toBe("no_access");
  // One open channel means that `read_only` can't be given as the answer for a channel that isn't
  // listed.
  expect(accessOf("other", ["general", "full_access"])).toBeUndefined();
  // Both listed channels are closed, one by level and one by an empty list, so the system's own
  // `read_only` holds for the rest.
  expect(accessOf("other", ["general", "no_access"], ["random", []])).toBe("read_only");
  expect(getEffectiveSystemAccess(policy(["general", "full_access"]), "slack")).toBeUndefined();
  // The policy doesn't name this system, so its default applies, unless the option in the next
  // check closes unnamed systems.
  expect(getEffectiveSystemAccess(policy(), "email")).toBe("full_access");
  expect(getEffectiveSystemAccess(policy(), "email", { denyUnspecifiedSystem: true })).toBe("no_access");
});

/**
 * Made so that rules overlap: "CP1" matches both prefixes, and a public channel is covered by both
 * covering resources.
 */
const channelType: RestrictionResourceType = {
  type: "channel",
  label: "Channel",
  input_type: "string",
  covering_resources: [
    { id: "all_channels", kinds: ["public", "private", "all_public"], specificity: 2 },
    { id: "all_public", kinds: ["public"], specificity: 1 },
  ],
  kind_from_resource_id: { all_public: "all_public" },
  kind_from_id_prefix: { C: "public", CP: "private" },
  kind_from_option_field: "kind",
  read_only_kinds: ["shared"],
};

test("a resource inherits from the closest resource that covers its kind", () => {
  const overrides = [channel("all_channels", "no_access"), channel("all_public", "read_only")];
  // The override is in the list as well, as it is in a real policy, so it must not be found as its
  // own parent.
  const parentOf = (override: ResourceOverride, type: RestrictionResourceType | undefined = channelType) =>
    getCoveringResourceAccess(override, [...overrides, override], "full_access", type);
  // "C1" is public, which both resources cover; the one with specificity 1 wins over the one with
  // 2.
  expect(parentOf(channel("C1"))).toEqual({ access: "read_only", parentLabel: "#all_public" });
  // The longer prefix "CP" makes this one private, and only `all_channels` covers that kind.
  expect(parentOf(channel("CP1"))).toEqual({ access: "no_access", parentLabel: "#all_channels" });
  expect(parentOf(channel("all_public"))).toEqual({ access: "no_access", parentLabel: "#all_channels" });
  // No prefix fits and no kind is stored, so the system's access is inherited and there is no
  // parent to name.
  expect(parentOf(channel("unknown"))).toEqual({ access: "full_access", parentLabel: null });
  // Where the id says nothing, the stored kind is what finds the parent.
  expect(parentOf({ ...channel("unknown"), resource_label: null, resource_kind: "public" }).access).toBe(
    "read_only",
  );
});

test("the kind of a new resource follows from its id, or else from its entry in the list", () => {
  // The id outranks the entry's own field, which counts only for an id such as "X1" that matches
  // no prefix.
  expect(kindOfNewResource(channelType, "CP1", { kind: "shared" })).toBe("private");
  expect(kindOfNewResource(channelType, "X1", { kind: "shared" })).toBe("shared");
  // Each plain object inherits a property called "constructor", so a careless lookup by id would
  // find a function here. The 3 checks that a kind which isn't text is ignored.
  expect(kindOfNewResource(channelType, "constructor", { kind: 3 })).toBeUndefined();
  expect(isReadOnlyResource({ ...channel("X1"), resource_kind: "shared" }, channelType)).toBe(true);
  expect(isReadOnlyResource(channel("C1"), channelType)).toBe(false);
});

test("levels: what is denied, repeated, counted and offered first", () => {
  expect(isNetworkDenied("org_default", "network", { network_mode: "block_all" })).toBe(true);
  expect(isNetworkDenied("org_default", "network", { network_mode: "manual" })).toBe(false);
  // The organisation's mode bears on the network only; elsewhere `org_default` isn't denied by it.
  expect(isNetworkDenied("org_default", "slack", { network_mode: "block_all" })).toBe(false);
  // An empty list of actions is a denial in any system, with or without an organisation.
  expect(isNetworkDenied([], "slack", null)).toBe(true);
  expect(isRedundantLevel("read_only", "read_only")).toBe(true);
  expect(isRedundantLevel("trusted_sources", "trusted_sources")).toBe(false);
  // Even equal lists aren't treated as repeated, since only plain levels are.
  expect(isRedundantLevel(["a"], ["a"])).toBe(false);
  expect(actionCountLabel([])).toBe("No actions");
  expect(actionCountLabel(["a"])).toBe("1 action");
  expect(actionCountLabel(["a", "b"], 5)).toBe("2 of 5 actions");
  expect(actionCountLabel(["a"], 1)).toBe("1 of 1 action");
  const levels = [{ key: "read_only" }, { key: "org_default" }] as const;
  // A default of `no_access` rules out `org_default` and isn't on offer itself, which leaves the
  // first level in the list.
  expect(pickDefaultAccessLevel(levels, "no_access")).toBe("read_only");
  expect(pickDefaultAccessLevel(levels, "full_access")).toBe("org_default");
  expect(pickDefaultAccessLevel(levels, "full_access", "read_only")).toBe("read_only");
  // Nothing is offered, so the preferred level is passed over and the default is returned as it
  // is.
  expect(pickDefaultAccessLevel([], "full_access", "no_access")).toBe("full_access");
  expect(followsDefaultAccess({ initial_access: "no_access" }, "read_only")).toBe(false);
  // Closed by default and closed at the start come to the same thing, so such a system does follow
  // the default.
  expect(followsDefaultAccess({ initial_access: "no_access" }, "no_access")).toBe(true);
});

test("an override that opens what its invoker can't reach says so", () => {
  const accessLabels = new Map([["full_access", "Everything"]]);
  const warn = (userAccess: AccessLevel, agentAccess: AccessLevel, invokerDisplayName?: string) =>
    getOverrideNoEffectWarning({ userAccess, agentAccess, accessLabels, invokerDisplayName })?.tooltipContent;
  // An invoker who has access gets no warning, whatever the override says.
  expect(warn("full_access", "read_only")).toBeUndefined();
  // Both sides are closed, one by level and one by an empty list, so the override opens nothing.
  expect(warn("no_access", [])).toBeUndefined();
  // "Everything" comes from the given labels, while "No access" is missing there and falls back to
  // the built-in name.
  expect(warn("no_access", "full_access", "Ana Ruiz")).toBe(
    "Ana Ruiz already has No access. Automation restrictions can only tighten access, so Everything here has no effect.",
  );
  // Without a name the text speaks to the viewer, and lists of actions are described by their
  // count.
  expect(warn([], ["a", "b"])).toBe(
    "Your organization's restrictions already set this to No actions. Automation restrictions can only tighten access, so 2 actions here has no effect for you.",
  );
});

// Patterns stand one to a line. `allow_all` ignores them, and lines holding only spaces aren't
// counted.
test.each<[NetworkMode, string, string]>([
  ["allow_all", "a.example", "Allow all"],
  ["block_all", "", "Blocked"],
  ["trusted_sources", "", "Trusted sources"],
  ["trusted_sources", "a.example", "Trusted sources + 1 domain"],
  ["manual", "a.example\n\n  \nb.example", "2 domains"],
  ["manual", " ", "No domains"],
])("the network mode %s with %j reads %j", (network_mode, allowed_url_patterns, label) => {
  expect(networkModeLabels({ network_mode, allowed_url_patterns })).toBe(label);
});

/**
 * Has no initial access and offers `read_only` alone, which settles the level that a new override
 * gets.
 */
const slack: RestrictionSystemSchema = {
  key: "slack",
  label: "Slack",
  connected: true,
  required: false,
  access_levels: [{ key: "read_only", label: "Read only" }],
  resource_types: [],
  action_types: [],
};

test("what is listed already isn't added again", () => {
  const once = withResource(
    withSystem(readRestrictionPolicy(null), slack),
    "slack",
    channel("C1", "read_only"),
  );
  // The empty policy defaults to `full_access`, which isn't offered here, so the first level is
  // taken.
  expect(once.systemOverrides).toMatchObject([{ systemKey: "slack", access: "read_only" }]);
  // Both calls ask for a different access than the one that stands, so equality shows that neither
  // overwrote it.
  const twice = withResource(withSystem(once, slack, "full_access"), "slack", channel("C1", "no_access"));
  expect(twice).toEqual(once);
  const emptied = withoutResource(twice, "slack", { resource_type: "channel", resource_id: "C1" });
  expect(emptied.systemOverrides[0]?.resource_overrides).toEqual([]);
});

test("systems stand in order, and one that is gone is described by its policy", () => {
  const system = (label: string, korvel_native?: boolean) => ({ ...slack, label, korvel_native });
  const sorted = sortRestrictionSystems([
    system("Zoom"),
    system("écran"),
    system("Web", true),
    system("Fax"),
  ]);
  // The flagged system comes first and the others follow by label. "écran" before "Fax" needs a
  // comparison that knows accents and ignores case; by character codes it would come last.
  expect(sorted.map(({ label }) => label)).toEqual(["Web", "écran", "Fax", "Zoom"]);
  // The level is gathered from the channel's override, as the system's own access is a list of
  // actions and names no level.
  expect(schemaSystemFromPolicy({ systemKey: "slack" }, stored)).toMatchObject({
    label: "Slack",
    access_levels: [{ key: "no_access", label: "No access" }],
    resource_types: [{ type: "channel", input_type: "string" }],
  });
  // Without a stored policy only the key is known, so it serves as the label and no levels are
  // offered.
  expect(schemaSystemFromPolicy({ systemKey: "fax" })).toMatchObject({ label: "fax", access_levels: [] });
});
