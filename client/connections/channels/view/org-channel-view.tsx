/*
 * Picks the section component for a channel by its key and renders it inside the context that
 * carries the channel and the surface. Sections take no props, so the context is how the layout
 * beneath them learns whether to draw a card or a page.
 */
import type { ComponentType } from "react";
import type { OrgChannel } from "@/client/connections/channels/catalogue/org-channels";
import type { OrgChannelKey } from "@/client/things/connection/org-channel-systems";
import { OrgChannelContext, type OrgChannelSurface } from "./org-channel-context";
import { GitHubChannelSection } from "./sections/github-channel-section";
import { IngressEmailChannelSection } from "./sections/ingress-email-channel-section";
import { LinearChannelSection } from "./sections/linear-channel-section";
import { MicrosoftTeamsChannelSection } from "./sections/microsoft-teams-channel-section";
import { DiscordChannelSection, ZoomChannelSection } from "./sections/single-installation-section";
import { SlackChannelSection } from "./sections/slack-channel-section";

/**
 * The Record covers the whole key type, so a key added to OrgChannelKey fails to compile until it
 * has a section here.
 */
const SECTIONS: Readonly<Record<OrgChannelKey, ComponentType>> = {
  slack: SlackChannelSection,
  discord: DiscordChannelSection,
  microsoft_teams: MicrosoftTeamsChannelSection,
  linear: LinearChannelSection,
  github: GitHubChannelSection,
  zoom: ZoomChannelSection,
  ingress_email: IngressEmailChannelSection,
};

interface OrgChannelViewProps {
  readonly channel: OrgChannel;
  readonly surface: OrgChannelSurface;
}

/** One channel, where admins connect it for everyone and decide what Korvel does there. */
export function OrgChannelView({ channel, surface }: OrgChannelViewProps) {
  // Another key means another component type, so React mounts the new section afresh and drops the
  // old one's state.
  const Section = SECTIONS[channel.key];
  return (
    <OrgChannelContext value={{ channel, surface }}>
      <Section />
    </OrgChannelContext>
  );
}
