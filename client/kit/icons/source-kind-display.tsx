/*
 * Finds the name and the picture for the kind of outside place that a canvas comes from. Several
 * kinds lead to one system, whose name and logo mostly come from `resourceSource`. The table is
 * built once, when the module loads, and a lookup then turns its entry into an element.
 */
import type { ReactElement } from "react";
import { isStaticIconAddress, telegramLogoUrl } from "@/client/core/logos/logos";
import { cn } from "@/client/kit/cn";
import { Icon } from "./icon";
import type { IconName } from "./registry";
import { resourceSource } from "./resource-sources";

interface SourceKind {
  readonly systemName: string;
  readonly logoUrl?: string | undefined;
  readonly icon?: IconName;
}

/**
 * Takes over the name and the logo but not the kit icon: a system without a logo, such as
 * `notion`, would be drawn as `IconGlobus` if it were added this way.
 */
const system = (source: string): SourceKind => {
  const { name, logoUrl } = resourceSource(source);
  return { systemName: name, logoUrl };
};

const LINEAR = system("linear");
const GITHUB = system("github");
const ZOOM: SourceKind = { systemName: "Zoom", icon: "IconVideo" };
const OTHER: SourceKind = { systemName: "external source", icon: "IconGlobus" };

const KINDS: ReadonlyMap<string, SourceKind> = new Map([
  ["linear_agent_session", LINEAR],
  ["linear_issue_comment", LINEAR],
  ["slack_conversation", system("slack")],
  ["discord_conversation", system("discord")],
  ["telegram_conversation", { systemName: "Telegram", logoUrl: telegramLogoUrl }],
  ["github_issue_or_pull_request", GITHUB],
  ["github_pull_request", GITHUB],
  ["github_repo_folder", GITHUB],
  ["microsoft_teams_conversation", system("microsoft_teams")],
  ["ingress_email_conversation", { systemName: "Email", icon: "IconEmail2" }],
  ["zoom_meeting", ZOOM],
  ["zoom_chat_conversation", ZOOM],
]);

interface SourceKindOptions {
  readonly className?: string;
  readonly filled?: boolean;
}

/** How the outside place that a canvas comes from is drawn and called. */
export function getSourceKindDisplay(
  kind: string,
  { className, filled = false }: SourceKindOptions = {},
): { readonly icon: ReactElement; readonly systemName: string } {
  const { systemName, logoUrl, icon = "IconGlobus" } = KINDS.get(kind) ?? OTHER;
  // `filled` matters only to kit icons. A logo gets no size here, so the caller has to set one
  // through `className`.
  return {
    systemName,
    icon: logoUrl ? (
      <img src={logoUrl} alt="" className={cn(isStaticIconAddress(logoUrl) && "dark:invert", className)} />
    ) : (
      <Icon name={icon} filled={filled} className={className} />
    ),
  };
}
