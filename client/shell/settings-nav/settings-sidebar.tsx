/*
 * Draws the sidebar of the settings: the way back, the workspace switcher, the grouped links,
 * help, and a footer with sign-out. SettingsSidebar gathers session, switches and warnings, builds
 * the sections and gives them both to the links and to the search. SearchableNavigation keeps the
 * state that tells whether the search has words, and hides links and footer while it has. The path
 * is read once at the top and handed down, so that the rows judge their highlight by the same
 * value.
 */
import { useLocation } from "@tanstack/react-router";
import { type ReactNode, useState } from "react";
import { useOrganizationDirectories } from "@/client/admin/people/groups/use-organization-directories";
import { useApiQuery } from "@/client/core/api/queries";
import { useCustomizeAreaFlag } from "@/client/core/features/customize-area";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { COMMUNITY_URL } from "@/client/core/links/support-addresses";
import { customizeSectionRoutes } from "@/client/core/navigation/customize-sections";
import { useBackToApp } from "@/client/core/navigation/use-back-to-app";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import {
  SidebarContent,
  SidebarFooter,
  SidebarGroup,
  SidebarGroupLabel,
  SidebarHeader,
} from "@/client/kit/sidebar/sidebar-layout";
import { SidebarMenu, SidebarMenuButton, SidebarMenuItem } from "@/client/kit/sidebar/sidebar-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useAccountSessions } from "@/client/shell/accounts/use-account-sessions";
import { FeedbackEntry } from "@/client/shell/sidebar/help/feedback-entry";
import { Sidebar } from "@/client/shell/sidebar/panel/sidebar";
import { SettingsVersionFooter } from "@/client/shell/updates/settings-version-footer";
import {
  useOrgConnectionSummary,
  useUserConnectionReauthorizationWarnings,
} from "@/client/things/connection/use-reauthorization-warnings";
import { buildSettingsVisibilityContext } from "@/client/things/setting/search-entries/setting-rules";
import { MINUTE_MS } from "@/shared/durations";
import { SettingsSearchBox } from "./search/settings-search-box";
import { SettingsLinkRow } from "./settings-link-row";
import { buildSettingsSections, type SettingsSection } from "./settings-sections";
import { SettingsWorkspaceSwitcher } from "./settings-workspace-switcher";

/** What can be found hardly changes between two searches. */
const WORDS_STALE_MS = 5 * MINUTE_MS;

/**
 * Without the rail the header shows a workspace switcher of its own.
 */
interface SettingsSidebarProps {
  /** The rail beside it switches between workspaces. */
  readonly navigationRail?: boolean;
}

/** The way through the settings, and back out of them. */
export function SettingsSidebar({ navigationRail = false }: SettingsSidebarProps) {
  const backToApp = useBackToApp();
  // The slash at the end is dropped because rows compare whole paths: /about/ becomes /about and
  // still lights up About.
  const path = useLocation({ select: ({ pathname }) => pathname.replace(/\/$/, "") });
  const { user } = useSession();
  const { features } = useFeaturesConfig();
  // Unless the flag is exactly true, the settings keep all their own rows.
  const hasCustomizeArea = useCustomizeAreaFlag() === true;
  // A customize section names in legacyTo the settings page that it replaces; with the customize
  // area on, that page gets no row. The comparison is with the full path, such as
  // /settings/account/app, so a caller must put the prefix before an item's url.
  const isTakenOver = (page: string) =>
    hasCustomizeArea && Object.values(customizeSectionRoutes).some(({ legacyTo }) => legacyTo === page);
  const userIsAdmin = isOrgAdmin(user);
  // Two warning hooks are called inside this argument, so the call must stay unconditional and
  // come before any early return.
  const sections = buildSettingsSections({
    features,
    userEmail: user?.email ?? "",
    userIsAdmin,
    userConnectionReauthorizationWarnings: useUserConnectionReauthorizationWarnings(),
    orgConnectionReauthorizationWarnings: useOrgConnectionSummary(userIsAdmin),
  });

  // A row is active on its page and on what lies below it: /settings/org/secrets/secret_1 lights
  // up Secrets. The slash in the prefix test keeps a page from matching another whose url merely
  // begins alike. Member pages live under /users/, so Members has a case of its own.
  return (
    <Sidebar aria-label="Settings sidebar">
      <SidebarHeader className="gap-1">
        <SidebarMenu>
          <SidebarMenuItem>
            <SidebarMenuButton className="w-fit" onClick={backToApp}>
              <Icon name="IconArrowLeft" />
              <span>Back to app</span>
            </SidebarMenuButton>
          </SidebarMenuItem>
        </SidebarMenu>
        {!navigationRail && <SettingsWorkspaceSwitcher />}
      </SidebarHeader>
      <SearchableNavigation
        sections={sections}
        footer={<SettingsFooter path={path} isStaff={features.staff === true} />}
      >
        {sections.map(({ section, items }) => (
          <SidebarGroup key={section}>
            <SidebarGroupLabel>
              <span className="truncate">{section}</span>
            </SidebarGroupLabel>
            <SidebarMenu>
              {items
                .filter(({ url }) => !isTakenOver(`/settings/${url}`))
                .map((item) => (
                  <SettingsLinkRow
                    key={item.url}
                    to={`/settings/${item.url}`}
                    isActive={
                      path === `/settings/${item.url}` ||
                      path.startsWith(`/settings/${item.url}/`) ||
                      (item.url === "org/members" && path.startsWith("/users/"))
                    }
                    analyticsId={`sidebar-settings-${item.url}`}
                    label={item.label}
                    badge={item.badge}
                    badgeTooltip={item.badgeTooltip}
                  />
                ))}
            </SidebarMenu>
          </SidebarGroup>
        ))}
        <HelpAndSupport path={path} />
      </SearchableNavigation>
    </Sidebar>
  );
}

interface SearchableNavigationProps {
  readonly sections: readonly SettingsSection[];
  /**
   * Kept apart from the children because it is placed outside SidebarContent.
   */
  readonly footer: ReactNode;
  readonly children: ReactNode;
}

/** Only learns whether there are words in the search: a letter draws what was found and nothing else. */
function SearchableNavigation({ sections, footer, children }: SearchableNavigationProps) {
  const { user } = useSession();
  const { features } = useFeaturesConfig();
  // Holds a yes or no rather than the query, so going from "g" to "gr" sets true again and React
  // has nothing new to draw here. The children are made by SettingsSidebar, so even a change of
  // this state doesn't build them anew.
  const [hasWords, setHasWords] = useState(false);
  const hasSearch = features.settings_sidebar_search === true;
  // With the switch off nothing is hidden, whatever hasWords says.
  const isSearching = hasSearch && hasWords;
  // Nothing is fetched for the search until it holds more than spaces. For five minutes the answer
  // then counts as fresh and serves later searches too.
  const subscriptions = useApiQuery(
    "get",
    "/users/me/notification_subscriptions",
    {},
    { enabled: isSearching, staleTime: WORDS_STALE_MS },
  );
  const { hasDirectories } = useOrganizationDirectories({ enabled: isSearching, staleTime: WORDS_STALE_MS });
  // Links and footer are hidden, not removed, so what they hold in state is still there when the
  // search is cleared. Until the subscriptions arrive, the search context holds undefined for
  // them.
  return (
    <>
      {hasSearch && (
        <SettingsSearchBox
          onQueryChange={(query) => setHasWords(query.trim() !== "")}
          context={{
            ...buildSettingsVisibilityContext(features, user),
            hasOrganizationDirectories: hasDirectories,
            notificationSubscriptions: subscriptions.data?.data,
          }}
          sections={sections}
        />
      )}
      <SidebarContent className="gap-0" hidden={isSearching}>
        {children}
      </SidebarContent>
      <div hidden={isSearching}>{footer}</div>
    </>
  );
}

/**
 * The about page isn't among the sections, as its path doesn't lie below /settings/, so its row is
 * written out here and compares the path itself.
 */
function HelpAndSupport({ path }: { readonly path: string }) {
  return (
    <SidebarGroup>
      <SidebarGroupLabel>Help & Support</SidebarGroupLabel>
      <SidebarMenu>
        <SettingsLinkRow
          to="/about"
          isActive={path === "/about"}
          analyticsId="sidebar-settings-about"
          label="About"
        />
        <SidebarMenuItem>
          <Tooltip side="right" align="center" content="Report a bug, or request a feature">
            <div>
              <FeedbackEntry
                title="Feedback"
                placeholder="Describe your issue, feedback, or what you need help with..."
                trigger={<SidebarMenuButton>Got an issue? Give feedback</SidebarMenuButton>}
              />
            </div>
          </Tooltip>
        </SidebarMenuItem>
        <SidebarMenuItem>
          <SidebarMenuButton
            render={
              <ExternalLink
                unstyled
                href={COMMUNITY_URL}
                analyticsId="sidebar-settings-support"
                analyticsCategory="sidebar"
              />
            }
          >
            <span>Join community Slack</span>
            <Icon name="IconArrowUpRight" />
          </SidebarMenuButton>
        </SidebarMenuItem>
      </SidebarMenu>
    </SidebarGroup>
  );
}

/**
 * Like About, the staff page has a path outside /settings/ and so a row written by hand. The whole
 * footer is hidden during a search, sign-out included.
 */
function SettingsFooter({ path, isStaff }: { readonly path: string; readonly isStaff: boolean }) {
  const { user } = useSession();
  const { signOutCurrent } = useAccountSessions();
  return (
    <SidebarFooter className="gap-1 border-border border-t">
      <SidebarMenu>
        {isStaff && (
          <SettingsLinkRow
            to="/debug"
            isActive={path === "/debug"}
            analyticsId="sidebar-settings-debug"
            label="Dev settings"
          />
        )}
        <SidebarMenuItem>
          <SidebarMenuButton onClick={() => void signOutCurrent()}>
            <span>Sign out of {user?.organization?.name}</span>
          </SidebarMenuButton>
        </SidebarMenuItem>
      </SidebarMenu>
      <SettingsVersionFooter />
    </SidebarFooter>
  );
}
