/*
 * Sorts an address into a resource type in two steps: the first host pattern that fits picks a
 * list of path patterns, and the first of those that fits gives the type. Whatever drops out on
 * the way ends as "plain_url", so callers get an answer for any string.
 */
import type { ResourceUrlType } from "@/api/types";

/** What the paths of a host's pages lead to: the first that fits counts. */
type Pages = readonly (readonly [RegExp, ResourceUrlType])[];

/**
 * Shared by both Notion hosts. The pattern wants a character after the slash, so the bare start
 * page stays plain.
 */
const NOTION: Pages = [[/^\/./, "notion_page"]];

/**
 * Within a host, narrow patterns must stand before wide ones: "/northwind/app/issues/12" also fits
 * the repository pattern and would end there if that came first.
 */
const SITES: readonly (readonly [host: RegExp, Pages])[] = [
  [
    /^(www\.)?figma\.com$/,
    [
      [/^\/proto\/./, "figma_prototype"],
      [/^\/(file|design|board|slides)\/./, "figma_file"],
    ],
  ],
  [
    /^(www\.)?github\.com$/,
    [
      [/^\/(orgs|users|[^/]+)\/[^/]+\/projects\/\d+/, "github_project"],
      [/^\/orgs\/[^/]+/, "github_user_or_org"],
      // Pages of the site itself, which nobody can be called.
      [/^\/(features|login|marketplace|notifications|pricing|search|settings|topics)(\/|$)/, "plain_url"],
      [/^\/[^/]+\/[^/]+\/issues\/\d+/, "github_issue"],
      [/^\/[^/]+\/[^/]+\/pull\/\d+/, "github_pull_request"],
      [/^\/[^/]+\/[^/]+/, "github_repo"],
      [/^\/[^/]+/, "github_user_or_org"],
    ],
  ],
  [
    /^linear\.app$/,
    [
      [/^\/[^/]+\/issue\/./, "linear_issue"],
      [/^\/[^/]+\/project\/./, "linear_project"],
      [/^\/[^/]+\/team\/./, "linear_team"],
      [/^\/[^/]+/, "linear_org"],
    ],
  ],
  [
    /\.slack\.com$/,
    [
      [/^\/archives\/[^/]+\/p\d+/, "slack_message"],
      [/^\/archives\/[^/]+/, "slack_channel"],
      [/^\/client\/[^/]+\/[^/]+/, "slack_channel"],
    ],
  ],
  [/^(www\.)?discord\.com$/, [[/^\/channels\/[^/]+\/[^/]+/, "discord_channel"]]],
  [/^(www\.)?notion\.so$/, NOTION],
  [/\.notion\.site$/, NOTION],
  [
    /^docs\.google\.com$/,
    [
      [/^\/document\/./, "google_doc"],
      [/^\/spreadsheets\/./, "google_sheet"],
    ],
  ],
];

/** What an address leads to, as far as its host and its path tell. */
export function resourceUrlType(address: string): ResourceUrlType {
  // URL.parse gives null for what isn't an address, and the empty object then leaves all three
  // undefined.
  const { protocol, hostname, pathname } = URL.parse(address) ?? {};
  if (!hostname || !pathname || !protocol?.startsWith("http")) return "plain_url";
  const pages = SITES.find(([host]) => host.test(hostname))?.[1] ?? [];
  return pages.find(([path]) => path.test(pathname))?.[1] ?? "plain_url";
}
