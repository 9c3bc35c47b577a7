/*
 * Checks both directions of a model setting against one fixed set of models: what settingChoices
 * shows for a stored value, and what storedChoice stores for a picked entry. Each row overrides a
 * few fields of an empty setting, so it names only what matters to its case.
 */
import { expect, test } from "vitest";
import type { LlmModelOptions } from "@/api/types";
import { joinModelOptions } from "./model-options";
import { DEFAULT_ENTRY, settingChoices, storedChoice } from "./setting-choices";

/**
 * One model for each state that is treated differently. The expected order puts "own" first, keeps
 * the disabled "off" and drops the archived "old".
 */
const options: LlmModelOptions = joinModelOptions({
  models: [
    { value: "swift", label: "Swift" },
    { value: "balanced", label: "Balanced", default: true },
    { value: "off", label: "Off", enabled: false },
    { value: "old", label: "Old", archived: true },
  ],
  model_replacements: { classic: "swift" },
  org_models: [{ value: "own", label: "Own", kind: "custom", enabled: true }],
});

/**
 * The setting's interface isn't exported, so its type is read off the second parameter.
 */
type Setting = Parameters<typeof settingChoices>[1];
const empty: Setting = {
  value: null,
  inheritsFrom: [],
  allowNoPreference: true,
  explicitDefaultOption: false,
};
/**
 * "gone" is neither a model nor a replaced one, so the User level is passed over. "classic" is
 * replaced by "swift", which therefore applies with the words of the Organization level.
 */
const fromPerson = {
  inheritsFrom: [
    { tierLabel: "User", value: "gone" },
    { tierLabel: "Organization", value: "classic" },
  ],
};

test.each<[string, Partial<Setting>, object]>([
  ["the service's default", {}, { selected: "balanced", marked: { value: "balanced", words: "Default" } }],
  [
    "the nearest wider setting whose model exists",
    fromPerson,
    { selected: "swift", marked: { value: "swift", words: "Organization default" } },
  ],
  [
    "an entry of its own",
    { ...fromPerson, explicitDefaultOption: true },
    { selected: undefined, defaultEntry: "Organization default (Swift)", marked: null },
  ],
  ["no mark where it must be filled", { allowNoPreference: false }, { selected: "balanced", marked: null }],
  ["the successor of a retired model", { value: "classic" }, { selected: "swift" }],
  ["an archived model that was chosen", { value: "old" }, { selected: "old" }],
])("a setting shows %s", (_what, setting, shown) => {
  // A row is compared only in the fields it names, while the offered models must be the same
  // whatever the setting holds.
  const choices = settingChoices(options, { ...empty, ...setting });
  expect({ ...choices, selected: choices.selected?.value }).toMatchObject(shown);
  expect(choices.offered.map(({ value }) => value)).toEqual(["own", "swift", "balanced", "off"]);
});

test.each<[string, Partial<Setting>, string | null, string | null | undefined]>([
  ["the marked default leaves the setting empty", {}, "balanced", null],
  [
    "the default is stored where the setting must be filled",
    { allowNoPreference: false },
    "balanced",
    "balanced",
  ],
  ["the default is stored beside an entry for it", { explicitDefaultOption: true }, "balanced", "balanced"],
  ["the default entry empties the setting", { explicitDefaultOption: true }, DEFAULT_ENTRY, null],
  ["a disabled model can't be chosen", {}, "off", undefined],
  ["nothing changes nothing", {}, null, undefined],
])("%s", (_what, setting, entry, stored) => {
  // The comparison has to tell null from undefined: null empties the setting, undefined leaves it
  // as it was.
  expect(storedChoice(settingChoices(options, { ...empty, ...setting }), entry)).toBe(stored);
});
