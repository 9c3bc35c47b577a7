/*
 * Searches the settings pages and the single settings on them and gives back one ranked list. The
 * sections say which pages there are, and each page's url finds its entries, either in the table
 * or, for notifications, made from the person's subscriptions. Entries that aren't visible in the
 * context are dropped before they are scored.
 */
import { appSettingsSearchEntries } from "@/client/things/setting/search-entries/app";
import { computerSettingsSearchEntries } from "@/client/things/setting/search-entries/computer";
import { connectionSettingsSearchEntries } from "@/client/things/setting/search-entries/connections";
import { modelSettingsSearchEntries } from "@/client/things/setting/search-entries/models";
import { networkSettingsSearchEntries } from "@/client/things/setting/search-entries/network";
import { notificationSettingsSearchEntries } from "@/client/things/setting/search-entries/notifications";
import { organizationSettingsSearchEntries } from "@/client/things/setting/search-entries/organization";
import { profileSettingsSearchEntries } from "@/client/things/setting/search-entries/profile";
import { restrictionSettingsSearchEntries } from "@/client/things/setting/search-entries/restrictions";
import { securitySettingsSearchEntries } from "@/client/things/setting/search-entries/security";
import {
  isSettingVisible,
  type SettingsVisibilityContext,
} from "@/client/things/setting/search-entries/setting-rules";
import {
  resolveSettingTexts,
  type SettingsSearchEntry,
  settingsAnchorId,
} from "@/client/things/setting/search-entries/settings-search-entry";
import type { SettingsSection } from "../settings-sections";
import { normalizeSettingsQuery, scoreSettingsMatch } from "./score-settings-match";

/** A page of the settings, or one setting on it. */
export interface SettingsSearchResult {
  /**
   * An entry's own id, or "page-" and the url for a page, as in "page-org/members".
   */
  readonly id: string;
  readonly label: string;
  readonly pageLabel: string;
  readonly to: string;
  /** Leads to the setting on its page. */
  readonly hash?: string;
}

/**
 * The keys must equal the url of a page's item in the sections, or its settings are never looked
 * up. Notifications have no key, because entriesOf builds theirs.
 */
export const settingsSearchEntriesByPage: Readonly<Record<string, Record<string, SettingsSearchEntry>>> = {
  "account/app": appSettingsSearchEntries,
  "account/profile": profileSettingsSearchEntries,
  "admin/connections": connectionSettingsSearchEntries,
  "org/computer": computerSettingsSearchEntries,
  "org/details": organizationSettingsSearchEntries,
  "org/models": modelSettingsSearchEntries,
  "org/network": networkSettingsSearchEntries,
  "org/restrictions": restrictionSettingsSearchEntries,
  "org/security": securitySettingsSearchEntries,
};

interface SettingsSearch {
  readonly query: string;
  readonly context: SettingsVisibilityContext;
  readonly sections: readonly SettingsSection[];
}

/** Finds pages and settings by their words, the closest first. */
export function searchSettings({ query, context, sections }: SettingsSearch): SettingsSearchResult[] {
  const text = normalizeSettingsQuery(query);
  // Without this, an empty text would match everything, since each label starts with it.
  if (text === "") return [];
  const found = sections.flatMap(({ section, items }) =>
    items.flatMap(({ label: pageLabel, url, searchKeywords = [] }) => {
      const to = `/settings/${url}`;
      // Account pages are found by the word "Account" whatever their section is called; the others
      // by their section's name.
      const pageFields = [url.startsWith("account/") ? "Account" : section, url, ...searchKeywords];
      const pageScore = scoreSettingsMatch(pageLabel, text, pageFields);
      const settings = entriesOf(url, context).flatMap((entry) => {
        if (!isSettingVisible(entry, context)) return [];
        const { label, description = "" } = resolveSettingTexts(entry, context.platform);
        const fields = [description, ...(entry.keywords ?? [])];
        // Lets the words be split between page and setting: "network outbound" finds a setting on
        // the Network page, though neither has both words. When the page matches by itself its
        // words are left out, or it would bring all its settings along.
        if (pageScore === null) fields.push(pageLabel, ...pageFields);
        const score = scoreSettingsMatch(label, text, fields);
        return score === null
          ? []
          : { score, result: { id: entry.id, label, pageLabel, to, hash: settingsAnchorId(entry.id) } };
      });
      if (pageScore === null) return settings;
      return [
        { score: pageScore, result: { id: `page-${url}`, label: pageLabel, pageLabel, to } },
        ...settings,
      ];
    }),
  );
  // Lower scores are closer. The sort is stable, so equal scores keep the order of the sections,
  // with a page ahead of its own settings.
  return found.sort((a, b) => a.score - b.score).map(({ result }) => result);
}

/**
 * A page without entries gives an empty list and can still be found by its own name.
 */
function entriesOf(url: string, { notificationSubscriptions }: SettingsVisibilityContext) {
  return url === "account/notifications"
    ? notificationSettingsSearchEntries(notificationSubscriptions)
    : Object.values(settingsSearchEntriesByPage[url] ?? {});
}
