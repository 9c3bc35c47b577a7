import type { ComponentType } from "react";
import type { OrgConnection } from "@/api/types";
import { ASSETS } from "@/client/core/logos/logos";
import { ZoomLogo } from "@/client/core/ui/zoom-logo";
import { Icon } from "@/client/kit/icons/icon";
import { resourceSource } from "@/client/kit/icons/resource-sources";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { type OrgChannelKey, orgChannelSystems } from "@/client/things/connection/org-channel-systems";

/** Whether a channel is offered: to everyone, where its switch is on, or there and wherever it is connected already. */
export type OrgChannelAvailability =
  { readonly kind: "always" } | { readonly kind: "flag" | "flag_or_connected"; readonly flag: string };

/** An outside tool in which Korvel works for the whole organisation, once an admin has connected it. */
export interface OrgChannel {
  /** Its name in addresses. */
  readonly key: OrgChannelKey;
  readonly name: string;
  /** The type of its installations. */
  readonly provider: OrgConnection["data"]["type"];
  readonly availability: OrgChannelAvailability;
  /** What it is called where people have its connector of the same name beside it. */
  readonly legacyLabel: string;
  readonly description: string;
  /** A picture of Korvel at work there. */
  readonly showcase?: { readonly src: string; readonly alt: string };
  /** Silent beside the name. The caller sets its size. */
  readonly Logo: ComponentType<{ readonly className?: string }>;
}

const SHOWCASES = `${ASSETS}/showcases`;

/** All channels, in the order of every list of them. */
export const ORG_CHANNELS: readonly OrgChannel[] = [
  {
    key: "slack",
    name: "Slack",
    provider: orgChannelSystems.slack.provider,
    availability: { kind: "always" },
    legacyLabel: "Slack",
    description:
      "Bring workspace context into threads and DMs and take action across your other connected tools right in Slack.",
    showcase: {
      src: `${SHOWCASES}/slack-thread.svg`,
      alt: "A Slack thread where Korvel updates Linear and opens a pull request",
    },
    Logo: systemLogo("slack"),
  },
  {
    key: "discord",
    name: "Discord",
    provider: orgChannelSystems.discord.provider,
    availability: { kind: "flag", flag: "connect_discord" },
    legacyLabel: "Discord",
    description:
      "Bring workspace context into channels and respond to slash command prompts right in Discord.",
    Logo: systemLogo("discord"),
  },
  {
    key: "microsoft_teams",
    name: "Microsoft Teams",
    provider: orgChannelSystems.microsoft_teams.provider,
    availability: { kind: "always" },
    legacyLabel: "Microsoft Teams",
    description:
      "Bring workspace context into Microsoft Teams conversations and respond to @mentions right in Microsoft Teams.",
    Logo: systemLogo("microsoft_teams"),
  },
  {
    key: "linear",
    name: "Linear",
    provider: orgChannelSystems.linear.provider,
    availability: { kind: "always" },
    legacyLabel: "Linear - Agent",
    description:
      "Connect Linear to your full workspace context and take action across all your tools right in Linear.",
    showcase: {
      src: `${SHOWCASES}/linear-issue.svg`,
      alt: "A Linear issue where Korvel answers a mention",
    },
    Logo: systemLogo("linear"),
  },
  {
    key: "github",
    name: "GitHub",
    provider: orgChannelSystems.github.provider,
    availability: { kind: "always" },
    legacyLabel: "GitHub - Organization",
    description:
      "Review code, update docs, and make follow-up changes with full workspace context right in GitHub.",
    showcase: {
      src: `${SHOWCASES}/github-pull-request.svg`,
      alt: "A GitHub pull request where Korvel answers a review question",
    },
    Logo: systemLogo("github"),
  },
  {
    key: "zoom",
    name: "Zoom",
    provider: orgChannelSystems.zoom.provider,
    availability: { kind: "flag_or_connected", flag: "connect_zoom" },
    legacyLabel: "Zoom",
    description: "Connect your organization's Zoom account to Korvel.",
    Logo: ZoomLogo,
  },
  {
    key: "ingress_email",
    name: "Email",
    provider: orgChannelSystems.ingress_email.provider,
    availability: { kind: "flag", flag: "connect_ingress_email" },
    legacyLabel: "Email",
    description:
      "Send or forward emails to Korvel to create canvases and take action with full workspace context.",
    Logo: ({ className }) => <Icon name="IconEmail2" className={className} />,
  },
];

function systemLogo(source: string): OrgChannel["Logo"] {
  const { logoUrl = null } = resourceSource(source);
  return ({ className = "" }) => <ConnectionLogo connection={{ logo_url: logoUrl }} className={className} />;
}

/** The id under which the control is counted that connects a channel. */
export function channelConnectionAnalyticsId(key: OrgChannelKey): string {
  const channel = ORG_CHANNELS.find((channel) => channel.key === key);
  return `${channel?.legacyLabel}-connection`;
}
