/*
 * Turns the settings pages into entries for the command palette. The pages come from
 * buildSettingsSections, so a page behind a switch that is off is missing here too; the about page
 * and the staff page aren't in those sections and are added by hand. Each entry passes through
 * commandItem, which folds its section, label, slug and extra words into one keyword list.
 */
import type { IconName } from "@/client/kit/icons/registry";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";
import { buildSettingsSections } from "./settings-sections";

/** Tells the command palette to find an entry only by what it says, not by letters scattered over its words. */
export const STRICT_SETTINGS_MATCH = "__STRICT_SETTINGS_MATCH__";

/** A settings page as the command palette lists it. */
export interface SettingsCommandItem {
  readonly icon: IconName;
  readonly keywords: readonly string[];
  readonly label: string;
  readonly section: string;
  readonly to: string;
}

interface CommandItemsOptions {
  readonly features: FeaturesConfig["features"];
  readonly userEmail: string;
  readonly userIsAdmin: boolean;
}

export function buildSettingsCommandItems(options: CommandItemsOptions): SettingsCommandItem[] {
  const pages = buildSettingsSections(options).flatMap(({ section, items }) =>
    items.map(({ icon, label, url, searchKeywords }) =>
      commandItem({
        icon,
        label,
        slug: url,
        // The sidebar titles this group with the user's address, which nobody would search for.
        section: url.startsWith("account/") ? "Account" : section,
        to: `/settings/${url}`,
        searchKeywords,
      }),
    ),
  );
  const about = commandItem({
    icon: "IconCircleInfo",
    label: "About",
    slug: "about",
    section: "Help & Support",
    to: "/about",
  });
  // Only a literal true counts, so a missing switch leaves the about entry last.
  if (options.features.staff !== true) return [...pages, about];
  const staff = commandItem({
    icon: "IconConsoleSimple",
    label: "Dev settings",
    slug: "debug",
    section: "Development",
    to: "/debug",
  });
  return [...pages, about, staff];
}

interface CommandWords {
  readonly section: string;
  readonly label: string;
  readonly slug: string;
  readonly searchKeywords?: readonly string[] | undefined;
}

type CommandItemSource = Omit<SettingsCommandItem, "keywords"> & CommandWords;

/**
 * The slug and searchKeywords are taken out here, so they reach the entry only as keywords.
 */
function commandItem({ slug, searchKeywords, ...item }: CommandItemSource): SettingsCommandItem {
  return { ...item, keywords: buildSettingsCommandKeywords({ ...item, slug, searchKeywords }) };
}

function buildSettingsCommandKeywords({ section, label, slug, searchKeywords = [] }: CommandWords): string[] {
  // Connectors gives settings, account, connectors, account, connections, mcp, integrations, apps;
  // the set below keeps account once. The marker is added after the lowercasing, since it must
  // keep its exact spelling to be recognized.
  const words = ["settings", section, label, ...slug.split(/[/-]/), ...searchKeywords];
  return [...new Set(words.map((word) => word.toLowerCase())), STRICT_SETTINGS_MATCH];
}
