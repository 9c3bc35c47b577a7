/*
 * Checks the plain functions behind the settings navigation without drawing anything: which pages
 * are offered and in which order, how they become commands, which paths count as settings and
 * where a change of workspace leads. The cases share ana, who is no admin and has no switches on,
 * and override single fields by spreading her first.
 */
import { expect, test } from "vitest";
import { isSettingsPath } from "@/client/core/navigation/settings-area";
import { buildSettingsCommandItems } from "./settings-command-items";
import { settingsRouteForAccountSwitch } from "./settings-route-for-account-switch";
import { buildSettingsSections } from "./settings-sections";

const ana = { userEmail: "ana@northwind.test", userIsAdmin: false, features: {} };
/**
 * Cut with slice(1) below, this leaves only Linear for the user's own connections, hence the badge
 * 1 there against 2 for the organization.
 */
const warnings = [{ name: "Calendar" }, { name: "Linear", description: "The token has expired" }];

function labelsOf(features: Record<string, boolean>) {
  return buildSettingsSections({ ...ana, features }).map(({ items }) => items.map(({ label }) => label));
}

test("pages behind a switch join their group in the order of the labels", () => {
  // The first group, that of the account, is skipped. Models is absent from the lists here, as its
  // switch is never turned on.
  const [, organization, administration] = labelsOf({});
  expect(organization).toEqual(["Channels", "Details", "Groups", "Import", "Members", "Network", "Sandbox"]);
  expect(administration).toEqual(["Data exports", "Manage connectors", "Restrictions", "Security", "Usage"]);
  const everything = { agent_bots_ui: true, audit_logging: true, organization_secrets: true };
  const [, withBots, withSecrets] = labelsOf(everything);
  expect(withBots?.[0]).toBe("Bots");
  expect(withSecrets).toEqual([
    "Audit log",
    "Data exports",
    "Manage connectors",
    "Restrictions",
    "Secrets",
    "Security",
    "Usage",
  ]);
});

// Without admin rights Channels carries no badge at all, rather than a zero.
test.each([
  [false, undefined],
  [true, 2],
])("lost connections of the organization are counted for admins only (admin: %s)", (userIsAdmin, badge) => {
  const sections = buildSettingsSections({
    ...ana,
    userIsAdmin,
    userConnectionReauthorizationWarnings: warnings.slice(1),
    orgConnectionReauthorizationWarnings: warnings,
  });
  const items = sections.flatMap((section) => section.items);
  expect(items.find(({ label }) => label === "Channels")?.badge).toBe(badge);
  expect(items.find(({ label }) => label === "Connectors")).toMatchObject({
    badge: 1,
    badgeTooltip: "Needs reconnecting\nLinear: The token has expired",
  });
});

test("commands name the account, not its address, and end with what only staff sees", () => {
  const items = buildSettingsCommandItems({ ...ana, features: { staff: true } });
  expect(items.find(({ label }) => label === "Connectors")).toMatchObject({
    section: "Account",
    to: "/settings/account/connections",
  });
  expect(items.at(-1)?.to).toBe("/debug");
  expect(buildSettingsCommandItems(ana).at(-1)?.to).toBe("/about");
});

// A prefix counts only up to a slash or the end of the path, so /settingsx and /aboutus stay
// outside.
test.each([
  ["/settings", true],
  ["/settings/org/members", true],
  ["/about/", true],
  ["/debug", true],
  ["/users/user_1", true],
  ["/settingsx", false],
  ["/aboutus", false],
  ["/home", false],
])("%s belongs to the settings: %s", (path, expected) => {
  expect(isSettingsPath(path)).toBe(expected);
});

// The id secret_1 is cut off because only two segments after /settings are kept; /about doesn't
// fit that pattern and passes unchanged.
test.each([
  ["/users/user_1", "/settings/org/members"],
  ["/settings/org/secrets/secret_1", "/settings/org/secrets"],
  ["/settings/account/profile", "/settings/account/profile"],
  ["/about", "/about"],
])("another workspace opened from %s shows %s", (path, route) => {
  expect(settingsRouteForAccountSwitch(path)).toBe(route);
});
