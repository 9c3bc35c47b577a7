/*
 * Pins how palette entries are matched and ordered. A table checks whether a lone entry survives
 * `findEntries`, where a strict marker among the keywords turns scattered letters from a hit into
 * a miss. Two further tests check the order of commands and of ranked settings actions.
 */
import { expect, test } from "vitest";
import { STRICT_SETTINGS_MATCH } from "@/client/shell/settings-nav/settings-command-items";
import type { CommandPaletteAction } from "./command-palette-action";
import { findEntries, STRICT_NESTED_COMMAND_MATCH } from "./palette-filter";
import { rankSettingsActions } from "./rank-settings-actions";

test.each([
  ["settings by the beginnings of their words", ["Members", "org mem", ["org", STRICT_SETTINGS_MATCH]], true],
  ["settings not by scattered letters", ["Members", "mbr", ["org", STRICT_SETTINGS_MATCH]], false],
  [
    "a page's choices not by what the page is called",
    ["Change theme Dark", "chn", [STRICT_NESTED_COMMAND_MATCH]],
    false,
  ],
  ["commands by scattered letters too", ["New chat", "ncht", []], true],
  ["everything before anything is typed", ["New chat", " ", []], true],
] as const)("the palette finds %s", (_case, [value, search, keywords], isFound) => {
  // The boolean becomes the expected length: true asks for one entry, false for none.
  expect(findEntries([{ value, keywords }], search, false)).toHaveLength(Number(isFound));
});

test("the closest command comes first", () => {
  const entries = ["Open settings...", "Home", "New canvas", "New chat"].map((value) => ({ value }));
  expect(findEntries(entries, "new ch", false)[0]?.value).toBe("New chat");
});

test("settings whose own name was typed come first, and none before anything is typed", () => {
  // Only the label and search texts are filled in, as the ranking reads nothing else; the cast
  // covers the rest.
  const action = (label: string, ...searchText: string[]) =>
    ({ label, searchText: [label, ...searchText] }) as unknown as CommandPaletteAction;
  // "app" begins "apps" but not "Connectors", so "App Settings" overtakes it although it stands
  // later here.
  const actions = [action("Connectors", "apps"), action("App Settings"), action("Profile")];
  expect(rankSettingsActions(actions, "app").map(({ label }) => label)).toEqual([
    "App Settings",
    "Connectors",
  ]);
  expect(rankSettingsActions(actions, " ")).toEqual([]);
});
