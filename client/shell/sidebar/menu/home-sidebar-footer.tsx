/*
 * Closes the sidebar with the desktop card and, where there is no navigation rail, a row with the
 * invite link and the help button. The invite link opens the members page of the organization
 * settings with invite set in its search.
 */
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { SidebarFooter, SidebarGroup } from "@/client/kit/sidebar/sidebar-layout";
import { SidebarMenuButton } from "@/client/kit/sidebar/sidebar-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { DesktopAppCard } from "@/client/shell/sidebar/help/desktop-app-card";
import { HelpMenuButton } from "@/client/shell/sidebar/help/help-menu-button";

/** Colleagues, help and the desktop client. Beside the navigation rail, which has the first two, only the last. */
export function HomeSidebarFooter({ navigationRail }: { readonly navigationRail: boolean }) {
  // The has rule hides the whole footer, border included, when its group has no children. Beside
  // the rail only the card is left in the group, so a card that renders nothing takes the footer
  // with it. A wrapper that is always rendered inside the group would break this.
  return (
    <SidebarFooter className="border-border border-t p-0 has-[>[data-slot=sidebar-group]:empty]:hidden">
      <SidebarGroup>
        <DesktopAppCard />
        {!navigationRail && (
          <div className="flex items-center gap-1">
            <Tooltip side="right" content="Korvel is better with your team">
              <SidebarMenuButton
                className="flex-1"
                render={
                  <AppLink
                    unstyled
                    to="/settings/org/members"
                    search={{ invite: true }}
                    analyticsId="sidebar-invite-members"
                    analyticsCategory="sidebar"
                  />
                }
              >
                <Icon name="IconPeopleAdd" />
                <span>Invite team members</span>
              </SidebarMenuButton>
            </Tooltip>
            <HelpMenuButton />
          </div>
        )}
      </SidebarGroup>
    </SidebarFooter>
  );
}
