/*
 * Checks how policyOverview splits apps into those that follow the default access and those with
 * access of their own, and how accessText puts an access into words. Each row of the first table
 * pairs a default with overrides, runs them against the same three systems and compares the keys
 * of both lists, order included. The second table passes a label for one level only, so it covers
 * both the given label and the fallbacks.
 */
import { expect, test } from "vitest";
import type { AccessLevelKey, EffectiveAccess, EffectiveRestrictionPolicy } from "@/api/types";
import { accessText, policyOverview } from "./policy-overview";

const access = (value: EffectiveAccess["value"]): EffectiveAccess => ({ value });
const actions = (...types: string[]) => access(types.map((type) => ({ type, label: `To ${type}` })));
const system = (key: string, initial_access?: AccessLevelKey) => ({
  key,
  label: key,
  connected: true,
  required: false,
  initial_access,
  resource_types: [],
  action_types: [],
});
/**
 * With a count above zero the app gets overrides for single channels. That alone makes it an app
 * with its own access, even where its general access repeats the default.
 */
const override = (key: string, own: EffectiveAccess, resources = 0) => ({
  key,
  label: key,
  access: own,
  resource_overrides: Array.from({ length: resources }, (_, index) => ({
    resource_type: "channel",
    resource_id: `${index}`,
    access: access("no_access"),
  })),
});

/**
 * Listed out of alphabetical order, while the expected keys are alphabetical, so the rows also
 * show the sorting. Email starts closed: without an override it counts as having its own access
 * under full_access, but as default under no_access.
 */
const systems = [system("slack"), system("email", "no_access"), system("linear")];

test.each<
  [
    what: string,
    defaultAccess: EffectiveAccess,
    overrides: EffectiveRestrictionPolicy["system_overrides"],
    shown: string[],
    own: string[],
  ]
>([
  ["an app that is closed until it is named", access("full_access"), [], ["linear", "slack"], ["email"]],
  ["the same where everything is closed", access("no_access"), [], ["email", "linear", "slack"], []],
  [
    "an override that repeats the default",
    access("read_only"),
    [override("slack", access("read_only")), override("email", access("read_only"))],
    ["email", "linear", "slack"],
    [],
  ],
  [
    "the same with resources of its own",
    access("read_only"),
    [override("slack", access("read_only"), 2)],
    ["linear"],
    ["email", "slack"],
  ],
  [
    "actions in another order",
    actions("read", "post"),
    [override("slack", actions("post", "read")), override("linear", actions("read", "post"))],
    ["linear"],
    ["email", "slack"],
  ],
  [
    "an app that is no longer listed",
    access("full_access"),
    [override("warehouse", access("read_only"))],
    ["linear", "slack"],
    ["email", "warehouse"],
  ],
])(
  "parts the apps by whether they have the default access: %s",
  (_, default_access, overrides, shown, own) => {
    const overview = policyOverview({ default_access, system_overrides: overrides }, systems);
    expect(overview.defaultSystems.map(({ key }) => key)).toEqual(shown);
    expect(overview.ownSystems.map(({ key }) => key)).toEqual(own);
  },
);

test.each([
  [access("read_only"), "Reads"],
  [access("full_access"), "Full access"],
  [actions("read", "post"), "To read, To post"],
  [actions(), "No access"],
])("says what %o allows", (own, text) => {
  // An empty list of actions joins to an empty string and so reads "No access". For full_access
  // the list passed here has no label, so the general one is used.
  expect(accessText(own, [{ key: "read_only", label: "Reads" }])).toBe(text);
});
