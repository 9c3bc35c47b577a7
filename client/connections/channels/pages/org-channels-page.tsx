/*
 * Lays out one channels page for two places: the view picks the title in the top bar and the body
 * between the introduction and the closing hint, which are the same in both. No channel data
 * passes through here; the grid and the list each read the statuses themselves.
 */
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { ASSETS } from "@/client/core/logos/logos";
import { mentionChipClassName } from "@/client/core/mentions/mention-chip";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { AppLink } from "@/client/kit/basics/app-link";
import { resourceSource } from "@/client/kit/icons/resource-sources";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { useConnectionRefetch } from "@/client/things/connection/use-connection-refetch";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SettingsSectionTitle } from "@/client/things/setting/layout/settings-section";
import { OrgChannelGrid } from "./org-channel-grid";
import { OrgChannelList } from "./org-channel-list";

interface OrgChannelsPageProps {
  /** Cards that lead to each channel's own page, or everything about all channels, one below the other. */
  readonly view: "grid" | "list";
}

/** The outside tools in which Korvel works for the whole organisation. */
export function OrgChannelsPage({ view }: OrgChannelsPageProps) {
  // The page title is "Channels" for both views, even though the top bar says "Customize" or
  // "Settings".
  usePageTitle("Channels");
  useConnectionRefetch();
  return (
    <SettingsPage topbarTitle={view === "grid" ? "Customize" : "Settings"}>
      <SettingsSectionTitle
        title={
          <>
            Channels <AdminBadge />
          </>
        }
        description={<Introduction />}
      />
      {view === "grid" ? <OrgChannelGrid /> : <OrgChannelList />}
      <PersonalAccountsHint />
    </SettingsPage>
  );
}

function Introduction() {
  // Only a plain true adds Discord to the sentence; a flag that is absent leaves it out.
  const hasDiscord = useFeaturesConfig().features.connect_discord === true;
  return (
    <>
      Channels bring Korvel into your existing tools. Mention{" "}
      <span className={mentionChipClassName()}>@Korvel</span> in Slack,{hasDiscord && " Discord,"} Linear, or
      GitHub to get instant help or take action across all your connected systems.
    </>
  );
}

/**
 * The Notion entry and the Google images below build their addresses on this folder, so moving the
 * logos means changing it here once.
 */
const CONNECTORS = `${ASSETS}/logos/connectors`;

/**
 * Stand in for connections where only a logo is wanted. Notion brings a second file for dark
 * surroundings, while Linear and GitHub take a single logo from the shared resource sources. Being
 * made at module level, the objects stay the same from one render to the next.
 */
const NOTION = { logo_url: `${CONNECTORS}/notion.svg`, logo_url_dark: `${CONNECTORS}/notion-dark.svg` };
const LINEAR = { logo_url: resourceSource("linear").logoUrl };
const GITHUB = { logo_url: resourceSource("github").logoUrl };

/** What people use by themselves is connected elsewhere. */
function PersonalAccountsHint() {
  // The logos form one inline group, lowered by 3px to sit level with the text. JSX drops white
  // space at line breaks, so the explicit spaces around the link keep it from running into the
  // words beside it.
  return (
    <p className="text-secondary-foreground text-sm">
      <span className="mr-2 inline-flex items-center gap-1.5 align-[-3px]">
        <img src={`${CONNECTORS}/google_calendar.svg`} alt="Google Calendar" className="size-4" />
        <img src={`${CONNECTORS}/google_meet.svg`} alt="Google Meet" className="size-4" />
        <ConnectionLogo connection={NOTION} className="size-4" />
        <ConnectionLogo connection={LINEAR} className="size-4" />
        <ConnectionLogo connection={GITHUB} className="size-4" />
      </span>
      Connect your personal accounts in{" "}
      <AppLink
        to="/settings/account/connections"
        className="inline font-normal text-sm"
        analyticsId="channels-to-connections-link"
        analyticsCategory="settings"
      >
        Connectors
      </AppLink>{" "}
      to let Korvel act on your behalf
    </p>
  );
}
