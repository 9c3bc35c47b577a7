/*
 * Checks how features, pins and connections decide what stands on the rail, without drawing
 * anything. The helpers build a feature configuration and cut the result down to keys, so that
 * each expectation shows order and pin marks at a glance.
 */
import { expect, test } from "vitest";
import { DEFAULT_FEATURES_CONFIG } from "@/client/core/features/features-config";
import { getAppArea } from "@/client/shell/sidebar/state/app-area";
import {
  navigationRailBaseDestinations,
  resolveNavigationRail,
  spacesToNavigationRailDestinations,
} from "./navigation-rail-destinations";

/**
 * Replaces the whole map of features, so a handle that isn't named here is absent, whatever the
 * defaults say.
 */
const switchedOn = (...handles: string[]) => ({
  ...DEFAULT_FEATURES_CONFIG,
  features: Object.fromEntries(handles.map((handle) => [handle, true])),
});

/**
 * Leaves out the destinations, so these tests run against the real base list.
 */
const keysOf = (options: Omit<Parameters<typeof resolveNavigationRail>[0], "destinations">) => {
  const { fixed, pinned, more } = resolveNavigationRail(options);
  return {
    fixed: fixed.map(({ key }) => key),
    pinned: pinned.map(({ key }) => key),
    more: more.map(({ destination: { key }, pinned }) => (pinned ? `${key}, pinned` : key)),
  };
};

test("the rail keeps the user's order, and what leads nowhere has no place on it", () => {
  const pins = ["canvases", "wiki", "canvases", "meetings", "apps", "gone"];
  // The second "canvases" is dropped, "meetings" is locked and so can't be pinned, "apps" lacks
  // its feature and "gone" matches nothing. The pinned part follows the pins, while "more" keeps
  // the base list's order: wiki before canvases.
  expect(keysOf({ features: switchedOn("journal"), pins, customizable: true })).toEqual({
    fixed: ["meetings", "agents", "skills"],
    pinned: ["canvases", "wiki"],
    more: ["wiki, pinned", "canvases, pinned"],
  });
});

test("without pins everything that is switched on stands on the rail", () => {
  const features = switchedOn("journal", "customize_area", "data_stores", "chat_document_split");
  // The pin is ignored, since wiki stands in its usual place. The customize area takes the place
  // of skills.
  expect(keysOf({ features, pins: ["wiki"], customizable: false })).toEqual({
    fixed: ["library", "meetings", "agents", "customize", "wiki", "apps", "canvases"],
    pinned: [],
    more: [],
  });
});

test("each destination marks an area of its own", () => {
  const areas = navigationRailBaseDestinations.map(({ to }) => getAppArea(to));
  expect(new Set(areas).size).toBe(areas.length);
});

test("a space is offered once its connection is there, and if this version has a page for it", () => {
  const space = (key: string, available: boolean) => ({
    key,
    name: key,
    available,
    unlocked_by: { connection_type: "github_installation" },
  });
  const offered = (...spaces: ReturnType<typeof space>[]) =>
    spacesToNavigationRailDestinations(spaces).map(({ to }) => to);
  // The first lacks its connection; the second has it, but its key is unknown here.
  expect(offered(space("pull_requests", false), space("later", true))).toEqual([]);
  expect(offered(space("pull_requests", true))).toEqual(["/spaces/pull-requests"]);
});
