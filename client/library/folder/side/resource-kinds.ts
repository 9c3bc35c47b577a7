/*
 * Turns the kind that the service gives an address into a label and an icon. `resourceKind` looks
 * the string up in a fixed map and falls back to the plain link, so a string the map doesn't know
 * still yields something to draw.
 */
import type { IconName } from "@/client/kit/icons/registry";

interface ResourceKind {
  /** What a link without a title is called. */
  readonly label: string;
  /** A system of `ResourceSourceIcon`, or an icon of ours. */
  readonly icon: { readonly source: string } | IconName;
}

const LINK: ResourceKind = { label: "Link", icon: "IconFileLink" };

const GITHUB = { source: "github" };
const LINEAR = { source: "linear" };
const SLACK = { source: "slack" };

/**
 * Being a Map, it finds nothing for a key such as "constructor", where a plain object would hand
 * back an inherited property.
 */
const KINDS: ReadonlyMap<string, ResourceKind> = new Map<string, ResourceKind>([
  ["plain_url", LINK],
  ["figma_file", { label: "Figma file", icon: "IconFigma" }],
  ["figma_prototype", { label: "Figma prototype", icon: "IconFigma" }],
  ["github_repo", { label: "GitHub repo", icon: GITHUB }],
  ["github_issue", { label: "GitHub issue", icon: GITHUB }],
  ["github_pull_request", { label: "GitHub pull request", icon: GITHUB }],
  ["github_user_or_org", { label: "GitHub user or org", icon: GITHUB }],
  ["github_project", { label: "GitHub project", icon: GITHUB }],
  ["linear_org", { label: "Linear org", icon: LINEAR }],
  ["linear_issue", { label: "Linear issue", icon: LINEAR }],
  ["linear_project", { label: "Linear project", icon: LINEAR }],
  ["linear_team", { label: "Linear team", icon: LINEAR }],
  ["slack_channel", { label: "Slack channel", icon: SLACK }],
  ["slack_message", { label: "Slack message", icon: SLACK }],
  ["discord_channel", { label: "Discord channel", icon: { source: "discord" } }],
  ["notion_page", { label: "Notion page", icon: "IconNotion" }],
  ["google_doc", { label: "Google Doc", icon: "IconFileText" }],
  ["google_sheet", { label: "Google Sheet", icon: "IconTable" }],
]);

/** What the service found an address to be. It may know more kinds than this client. */
export function resourceKind(urlType = "plain_url"): ResourceKind {
  // The default fills in for undefined only and finds LINK under "plain_url". An unknown kind such
  // as "wiki_page" misses the map and gets the same LINK from `??`.
  return KINDS.get(urlType) ?? LINK;
}
