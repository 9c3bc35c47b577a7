import { capitalize } from "@/client/core/format/words";
import { ASSETS, githubLogoUrl } from "@/client/core/logos/logos";
import type { IconName } from "@/client/kit/icons/registry";

interface ResourceSource {
  readonly name: string;
  readonly icon?: IconName;
  readonly logoUrl?: string;
}

const sources: Readonly<Record<string, ResourceSource>> = {
  discord: { name: "Discord", logoUrl: `${ASSETS}/logos/discord-logo.svg` },
  figma: { name: "Figma", icon: "IconFigma" },
  github: { name: "GitHub", logoUrl: githubLogoUrl },
  gmail: { name: "Gmail", icon: "IconEmail2" },
  google_calendar: { name: "Google Calendar", icon: "IconCalendar2" },
  google_drive: { name: "Google Drive", icon: "IconFileBend" },
  google_tasks: { name: "Google Tasks", icon: "IconCircleCheck" },
  korvel: { name: "Korvel", icon: "IconNotepad" },
  linear: { name: "Linear", logoUrl: `${ASSETS}/icons/action-item-icons/linear-logo.svg` },
  microsoft_teams: { name: "Microsoft Teams", logoUrl: `${ASSETS}/logos/microsoft-teams-logo.svg` },
  notion: { name: "Notion", icon: "IconNotion" },
  slack: { name: "Slack", logoUrl: `${ASSETS}/icons/action-item-icons/slack-logo.svg` },
  web: { name: "Web", icon: "IconGlobus" },
};

/** How a connected system is called and drawn; one that the client doesn't know goes by the service's word. */
export function resourceSource(source: string): ResourceSource {
  return sources[source] ?? { name: capitalize(source.replaceAll("_", " ")) };
}
