/*
 * Turns the kind of an outside source into an icon and a name. A table built once, when the module
 * loads, leads from a kind to the description of its system, and the icon is drawn from that
 * description with the caller's class.
 */
import type { ReactElement } from "react";
import { isStaticIconAddress, telegramLogoUrl } from "@/client/core/logos/logos";
import { ZoomLogo } from "@/client/core/ui/zoom-logo";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { resourceSource } from "@/client/kit/icons/resource-sources";

/** How something is shown that came from an outside place. */
export interface SourceKindDisplay {
  /** Silent: its neighbour says the name. */
  readonly icon: ReactElement;
  readonly systemName: string;
}

/**
 * The variants have no tag: `sourceIcon` tells them apart by which key is there. A new variant
 * needs its own branch ahead of the image, which takes whatever is left.
 */
type SourceKind = { readonly systemName: string } & (
  | { readonly logoUrl: string | undefined }
  | { readonly icon: IconName }
  | { readonly logo: typeof ZoomLogo }
);

const system = (source: string): SourceKind => {
  const { name, logoUrl } = resourceSource(source);
  return { systemName: name, logoUrl };
};

/**
 * Several kinds belong to one system and share its description: a comment on an issue and an agent
 * session both end here.
 */
const LINEAR = system("linear");
const GITHUB = system("github");
const ZOOM: SourceKind = { systemName: "Zoom", logo: ZoomLogo };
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
  ["skills_sh_listing", { systemName: "skills.sh", icon: "IconBuildingBlocks" }],
]);

interface SourceKindOptions {
  readonly className?: string;
  /** For icons of our own set; logos are what they are. */
  readonly filled?: boolean;
}

/** How the outside place that a canvas or a chat comes from is drawn and called. */
export function getSourceKindDisplay(kind: string, options: SourceKindOptions = {}): SourceKindDisplay {
  // A kind that the table lacks is no error: "some_new_kind" gives a globe and "external source".
  const source = KINDS.get(kind) ?? OTHER;
  return { systemName: source.systemName, icon: sourceIcon(source, options) };
}

function sourceIcon(source: SourceKind, { className, filled = false }: SourceKindOptions): ReactElement {
  if ("icon" in source) return <Icon name={source.icon} filled={filled} className={className} />;
  if ("logo" in source) return <source.logo className={className} />;
  // What counts as one colour is inverted in the dark theme to keep its contrast; other logos keep
  // their colours.
  const isOneColour = isStaticIconAddress(source.logoUrl);
  return (
    <img src={source.logoUrl} alt="" aria-hidden className={cn(isOneColour && "dark:invert", className)} />
  );
}
