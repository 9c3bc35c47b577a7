/*
 * Lists the user's own connections and those shared with them in two sidebar sections. Shared ones
 * come in two kinds: some bring their owner's record along, while those shared through the org
 * bring an owner id that is looked up in a second request. Both kinds are brought to the same item
 * shape, which the section turns into links and hands on to the status marker.
 */
import type { Connection, User } from "@/api/types";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { useUsersByIds } from "@/client/core/queries/users";
import { AppLink } from "@/client/kit/basics/app-link";
import { SidebarGroup, SidebarGroupLabel } from "@/client/kit/sidebar/sidebar-layout";
import { SidebarMenu, SidebarMenuButton, SidebarMenuItem } from "@/client/kit/sidebar/sidebar-menu";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { usePersonalConnections } from "@/client/things/connection/use-connection-lists";
import { ConnectionStatusMarker } from "./connection-status-marker";

/** Whoever lets the user work with a connection. */
export interface SharedBy {
  /** Nobody while the record isn't known. */
  readonly user: User | undefined;
  /**
   * Adds "with the org" to the marker's text.
   */
  readonly withOrg: boolean;
}

interface ConnectionItem {
  readonly connection: Connection;
  /**
   * Left out for the user's own connections. Its presence also decides which analytics id the link
   * reports.
   */
  readonly sharedBy?: SharedBy;
}

/** What the user can work with, each with the way to its own page. */
export function CustomizeConnections({ path }: { readonly path: string }) {
  const { personalConnections, sharedConnections } = usePersonalConnections();
  // Collects ids from org shares alone, since the others already have their owner. The empty array
  // makes flatMap drop an item.
  const ownerIds = sharedConnections.flatMap((shared) => (shared.via === "org" ? [shared.ownerId] : []));
  const { usersById } = useUsersByIds(ownerIds);
  const shared = sharedConnections.map((item): ConnectionItem => {
    const withOrg = item.via === "org";
    // The lookup gives undefined until the users have loaded. The row is shown all the same, and
    // its marker does without a name and avatar until then.
    const user = item.via === "org" ? usersById.get(item.ownerId) : item.owner;
    return { connection: item.connection, sharedBy: { user, withOrg } };
  });
  return (
    <>
      <CustomizeConnectionsSection
        label="Connected"
        path={path}
        items={personalConnections.map((connection) => ({ connection }))}
      />
      <CustomizeConnectionsSection label="Shared with you" path={path} items={shared} />
    </>
  );
}

interface CustomizeConnectionsSectionProps {
  readonly label: string;
  /**
   * Compared exactly with each connection's address, so it must come without a trailing slash:
   * "/customize/connectors/linear" marks the row with the slug "linear".
   */
  readonly path: string;
  readonly items: readonly ConnectionItem[];
}

function CustomizeConnectionsSection({ label, path, items }: CustomizeConnectionsSectionProps) {
  // Without items the heading goes too, so nobody sees an empty section.
  if (items.length === 0) return null;
  return (
    <SidebarGroup>
      <SidebarGroupLabel>{label}</SidebarGroupLabel>
      <SidebarMenu aria-label={label}>
        {items.map(({ connection, sharedBy }) => (
          <SidebarMenuItem key={`${connection.id}-${connection.name}`}>
            <SidebarMenuButton
              isActive={path === `/customize/connectors/${connection.slug}`}
              render={
                <AppLink
                  unstyled
                  to="/customize/connectors/$slug"
                  params={{ slug: connection.slug }}
                  analyticsId={sharedBy ? "sidebar-customize-shared" : "sidebar-customize-connected"}
                  analyticsCategory="sidebar"
                />
              }
            >
              <ConnectionLogo connection={connection} fallbackUrl={mcpLogoUrl} className="size-4" />
              <span className="truncate">{connection.name}</span>
              <ConnectionStatusMarker connection={connection} sharedBy={sharedBy} />
            </SidebarMenuButton>
          </SidebarMenuItem>
        ))}
      </SidebarMenu>
    </SidebarGroup>
  );
}
