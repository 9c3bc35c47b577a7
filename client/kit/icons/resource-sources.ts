/*
 * Maps the key of a connected system to its name and its picture, and makes up a name for keys
 * that the table lacks. Each entry of the table has either a logo or a kit icon, and the views
 * that ask for it decide how to draw the one or the other.
 */
import { capitalize } from "@/client/core/format/words";
import { ASSETS, githubLogoUrl, telegramLogoUrl } from "@/client/core/logos/logos";
import type { IconName } from "@/client/kit/icons/registry";

interface ResourceSource {
  readonly name: string;
  readonly icon?: IconName;
  readonly logoUrl?: string;
}

const CONNECTORS = `${ASSETS}/logos/connectors`;

/**
 * Keys must equal the stored source to the letter, underscores included. `github` and
 * `github_comment` share a name but have entries of their own, so their logos can be set apart.
 */
const sources: Readonly<Record<string, ResourceSource>> = {
  cursor: { name: "Cursor", logoUrl: `${ASSETS}/icons/action-item-icons/cursor-logo.svg` },
  discord: { name: "Discord", logoUrl: `${ASSETS}/logos/discord-logo.svg` },
  figma: { name: "Figma", logoUrl: `${CONNECTORS}/figma.svg` },
  github: { name: "GitHub", logoUrl: githubLogoUrl },
  github_comment: { name: "GitHub", logoUrl: `${ASSETS}/icons/action-item-icons/github-mark.svg` },
  gmail: { name: "Gmail", logoUrl: `${CONNECTORS}/gmail.svg` },
  google_calendar: { name: "Google Calendar", logoUrl: `${CONNECTORS}/google_calendar.svg` },
  google_drive: { name: "Google Drive", logoUrl: `${CONNECTORS}/google_drive.svg` },
  google_tasks: { name: "Google Tasks", icon: "IconCircleCheck" },
  korvel: { name: "Korvel", icon: "IconNotepad" },
  linear: { name: "Linear", logoUrl: `${ASSETS}/icons/action-item-icons/linear-logo.svg` },
  microsoft_teams: { name: "Microsoft Teams", logoUrl: `${ASSETS}/logos/microsoft-teams-logo.svg` },
  notion: { name: "Notion", icon: "IconNotion" },
  onedrive: { name: "OneDrive", icon: "IconCloud" },
  outlook: { name: "Outlook", logoUrl: `${CONNECTORS}/outlook.svg` },
  slack: { name: "Slack", logoUrl: `${ASSETS}/icons/action-item-icons/slack-logo.svg` },
  telegram: { name: "Telegram", logoUrl: telegramLogoUrl },
  web: { name: "Web", icon: "IconGlobus" },
};

/** How a connected system is called and drawn; one that the client doesn't know goes by the service's word. */
export function resourceSource(source: string): ResourceSource {
  // The made-up answer has a name only: `my_tool` is passed on as "my tool" to be capitalized, and
  // a view gets neither a logo nor an icon for it.
  return sources[source] ?? { name: capitalize(source.replaceAll("_", " ")) };
}
