/*
 * Tests the settings search from two sides: through the box with real key presses, and through
 * searchSettings directly by the ids it returns. Both use the same context and sections, built
 * once for an admin. The last tests check the entries themselves, for whom they are visible and
 * that their ids are unique.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { ana, openView } from "@/client/testing/open-view";
import { SettingsTarget } from "@/client/things/setting/layout/settings-target";
import { networkSettingsSearchEntries } from "@/client/things/setting/search-entries/network";
import {
  isSettingVisible,
  type SettingsVisibilityContext,
} from "@/client/things/setting/search-entries/setting-rules";
import { resolveSettingTexts } from "@/client/things/setting/search-entries/settings-search-entry";
import { buildSettingsSections } from "../settings-sections";
import { searchSettings, settingsSearchEntriesByPage } from "./search-settings";
import { SettingsSearchBox } from "./settings-search-box";

const features = { organization_llm_model_controls: true };
const context: SettingsVisibilityContext = { features, user: ana, platform: "other" };
const sections = buildSettingsSections({ userEmail: ana.email, userIsAdmin: true, features });
/**
 * Gives the ids in ranked order. The changes replace single fields of the shared context for one
 * search.
 */
const find = (query: string, changes: Partial<SettingsVisibilityContext> = {}) =>
  searchSettings({ query, context: { ...context, ...changes }, sections }).map(({ id }) => id);

/**
 * The target stands beside the box so that the setting's anchor is in the document; without it the
 * second Enter would navigate instead of replaying.
 */
function Box() {
  return (
    <SidebarProvider>
      <SettingsSearchBox onQueryChange={vi.fn()} context={context} sections={sections} />
      <SettingsTarget setting={networkSettingsSearchEntries.egressIps}>Addresses</SettingsTarget>
    </SidebarProvider>
  );
}

const field = page.getByRole("combobox", { name: "Search settings" });
const active = () => page.getByRole("option", { selected: true });

test("keys walk through what was found, and Enter leads to the setting", async () => {
  const { address, router } = await openView(<Box />, { user: {} });
  await userEvent.click(field);
  // The label in lower case starts with these letters, so it is found as a beginning, not word by
  // word.
  await userEvent.keyboard("outbound i");
  await expect.element(active()).toHaveTextContent("Network›Outbound IP addresses");
  await userEvent.keyboard("{Enter}");
  await expect.poll(address).toBe("/settings/org/network#setting-network.egress-ips");

  // The address names it already: it only shows itself again.
  const { length } = router.history;
  const replayed = vi.fn();
  document
    .getElementById("setting-network.egress-ips")
    ?.addEventListener("korvel-settings-target-replay", replayed);
  await userEvent.click(field);
  await userEvent.keyboard("{Enter}");
  expect(replayed).toHaveBeenCalledOnce();
  expect(router.history.length).toBe(length);
});

test("the choice goes round at both ends, begins anew with each letter, and Escape clears", async () => {
  await openView(<Box />, { user: {} });
  await userEvent.click(field);
  await userEvent.keyboard("allow");
  await expect.element(active()).toBeInTheDocument();
  // Read once, while the rows for "allow" are shown, to compare with after each arrow.
  const options = page.getByRole("option").elements();
  // The first row is active at the start, so one step up must come out at the last.
  await userEvent.keyboard("{ArrowUp}");
  await expect.element(active()).toHaveTextContent(options.at(-1)?.textContent ?? "");
  await userEvent.keyboard("{ArrowDown}");
  await expect.element(active()).toHaveTextContent(options[0]?.textContent ?? "");
  // Added to what is there: the field now holds "allowzz".
  await userEvent.keyboard("zz");
  await expect.element(page.getByText("No settings found")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(field).toHaveValue("");
  await expect.element(page.getByRole("option")).not.toBeInTheDocument();
});

test("pages come by their names, and settings by what they say", () => {
  expect(find(" ")).toEqual([]);
  // The word isn't in the label, and the page isn't found with it, so the match comes from the
  // setting's own description or keywords.
  expect(find("firewall")).toEqual(["network.egress-ips"]);
  // Only the first place is checked, since settings that mention members may follow.
  expect(find("members")[0]).toBe("page-org/members");
  const subscription = {
    type: "canvas",
    name: "Canvas shared",
    channels: [{ channel: "email", available: true }],
  };
  // Just the parts this test needs; the cast lets them stand in for the full type.
  const answer = { subscriptions: [subscription], categories: [], channel_defaults: [] } as never;
  // This entry is in no table: it is made from the subscription, and its type becomes part of the
  // id.
  expect(find("canvas shared", { notificationSubscriptions: answer })).toEqual(["notification.type:canvas"]);
});

test("only settings that exist for the person are found", () => {
  // Tells for one network mode whether the allowlist and the additional domains are visible, in
  // that order.
  const inMode = (network_mode: "allow_all" | "block_all" | "manual") => {
    const user = { ...ana, organization: { id: "org_1", name: "Northwind", network_mode } };
    const { allowlist, additionalDomains } = networkSettingsSearchEntries;
    return [allowlist, additionalDomains].map((entry) => isSettingVisible(entry, { ...context, user }));
  };
  // Allowing everything leaves only the allowlist, blocking everything hides both, and manual
  // shows both.
  expect([inMode("allow_all"), inMode("block_all"), inMode("manual")]).toEqual([
    [true, false],
    [false, false],
    [true, true],
  ]);
  // Instructions made of white space alone count as none, so the setting isn't found.
  expect(find("instructions", { user: { ...ana, instructions: " \n" } })).not.toContain(
    "profile.custom-instructions",
  );
  const app = Object.values(settingsSearchEntriesByPage["account/app"] ?? {});
  // On the platform "other" the theme is all that is left of the app page.
  expect(app.filter((entry) => isSettingVisible(entry, context)).map(({ id }) => id)).toEqual(["app.theme"]);
  const nextMeeting = app.find(({ id }) => id === "app.next-meeting");
  // The texts are resolved without asking whether the entry is visible, so the wording for Windows
  // can be checked even though the shared context hides it.
  expect(nextMeeting && resolveSettingTexts(nextMeeting, "windows").label).toBe(
    "Show next meeting in system tray",
  );
});

// The box finds the active row by its id, and anchors are made from ids too. With a duplicate the
// arrows would land on the first of the two.
test("no two settings share an id", () => {
  const ids = Object.values(settingsSearchEntriesByPage).flatMap((group) =>
    Object.values(group).map(({ id }) => id),
  );
  // A set drops duplicates, so its size falls below the length as soon as two ids are equal.
  expect(new Set(ids).size).toBe(ids.length);
});
